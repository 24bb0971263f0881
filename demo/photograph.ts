import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** One of the shop's photographs, by its name below `pictures/`, to stand inside a drawing. */
export const photograph = (name: string): string =>
  'data:image/webp;base64,' + readFileSync(join(import.meta.dirname, 'pictures', name + '.webp'), 'base64')

export const sans = "'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif"
