import { randomUUID } from 'node:crypto'

/** Pictures that shoppers have sent, for as long as the shop runs. */
const uploads = new Map<string, File>()

/** Keeps a picture and tells its address. */
export function keepUpload(file: File): string {
  const name = randomUUID()
  uploads.set(name, file)
  return '/web/uploads/' + name
}

export const findUpload = (name: string): File | undefined => uploads.get(name)
