/*
 * Draws wide SVG pictures for categories and their adverts, with a photograph and a few words on
 * it. A name is taken apart into a kind and a number; adverts come from a table of their own,
 * categories and shelves from the catalogue. A number that neither knows gives undefined rather
 * than a picture.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { catalogue } from './data/catalogue.ts'

/**
 * The photograph goes into the SVG as base64 text because an SVG shown as an image loads no files
 * from outside. A missing file throws.
 */
const photograph = (name: string): string => 'data:image/webp;base64,' + readFileSync(join(import.meta.dirname, 'pictures', name + '.webp'), 'base64')

/**
 * `value` and `more` go into the markup as they are, so a value must be written without < or &.
 */
const text = (value: string, x: number, y: number, size: number, more = '', ink = '#4a3a2e'): string =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${ink}" font-family="'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif" ${more}>${value}</text>`

/** A photograph at the right end; its left edge, drawn out, fills the rest. */
const frame = (width: number, height: number, photo: string, words: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 ${width} ${height}">
<defs><image id="photo" xlink:href="${photograph(photo)}" width="100" height="100"/></defs>
<svg width="${width - height + 1}" height="${height}" viewBox="1 0 1 100" preserveAspectRatio="none"><use xlink:href="#photo"/></svg>
<svg x="${width - height}" width="${height}" height="${height}" viewBox="1 0 99 100" preserveAspectRatio="none"><use xlink:href="#photo"/></svg>${words}</svg>`

const adverts: Record<number, [photo: string, title: string, text: string]> = {
  1: ['kitchen', '好好吃饭', '满199减30'],
  2: ['shop-3', '把家慢慢布置', '家具免费安装'],
  3: ['living', '软一点的周末', '第二件半价'],
  4: ['fruit', '今早刚摘的', '坏果包赔'],
  5: ['bath', '洗去疲惫', '满99送手工皂'],
  6: ['desk', '书桌焕新', '数码12期免息'],
  7: ['gift', '开学出行好礼', '代写贺卡'],
}

function drawAdvert(id: number): string | undefined {
  const advert = adverts[id]
  if (!advert) return
  const [photo, title, line] = advert
  // Undefined, unlike null, lets `text` fall back to its own brown ink.
  const ink = photo === 'gift' ? '#fff' : undefined
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 500 184"><image href="${photograph('scenes/' + photo)}" width="500" height="184" preserveAspectRatio="xMaxYMid slice"/>
${text(title, 28, 82, 36, 'font-weight="600"', ink)}${text(line, 28, 120, 19, 'opacity=".8"', ink)}</svg>`
}

/** "category-11": a wide picture with the category's name; "advert-1": what a top category advertises. */
export function drawCategoryPicture(name: string): string | undefined {
  // Without a match both parts are undefined; the number then becomes NaN, which equals no id, so
  // the result is undefined.
  const [, kind, number] = /^(category|advert)-(\d+)$/.exec(name) ?? []
  const id = Number(number)
  if (kind === 'advert') return drawAdvert(id)
  const top = catalogue.find(category => category.id === id)
  // The photograph is a square of 212 at x = 490, and the strip beside it is 491 wide: they
  // overlap by one so that no gap shows. The words have to fit into those 490.
  if (top) return frame(702, 212, `goods/${top.shelves[0]!.slug}-1`, text(top.name, 44, 122, 46, 'font-weight="700"'))
  const shelf = catalogue.flatMap(({ shelves }) => shelves).find(shelf => shelf.id === id)
  return shelf && frame(702, 212, `goods/${shelf.slug}-1`, text(shelf.name, 44, 118, 36))
}
