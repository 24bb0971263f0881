import { withType } from './picture-type'

/** Wide enough for every screen, small enough to upload on the road. The camera gives no more either. */
export const longest = 1600
export const quality = 85

/** Formats that every server takes. */
const common = ['image/jpeg', 'image/png']

/** A photo as small as the camera gives it. What moves, what is small already and what can't be read stays as it is. */
export async function shrink(file: Blob): Promise<Blob> {
  const picture = await withType(file)
  const { type } = picture
  if (/gif|webp|svg/.test(type)) return picture
  const image = new Image()
  const address = URL.createObjectURL(picture)
  const canvas = document.createElement('canvas')
  try {
    await new Promise((done, fail) => Object.assign(image, { onload: done, onerror: fail, src: address }))
    const { naturalWidth, naturalHeight } = image
    const scale = Math.min(1, longest / Math.max(naturalWidth, naturalHeight))
    if (scale === 1 && common.includes(type)) return picture
    canvas.width = Math.round(naturalWidth * scale)
    canvas.height = Math.round(naturalHeight * scale)
    const pen = canvas.getContext('2d')!
    pen.imageSmoothingQuality = 'high'
    pen.drawImage(image, 0, 0, canvas.width, canvas.height)
    const clear = isClear(pen.getImageData(0, 0, canvas.width, canvas.height))
    if (clear && type !== 'image/png') return picture // too big for this phone's memory
    const smaller = await new Promise<Blob | null>(done => canvas.toBlob(done, clear ? type : 'image/jpeg', quality / 100))
    if (!smaller || common.includes(type) && smaller.size > picture.size) return picture
    return turnsPhotos || type !== 'image/jpeg' ? smaller : await withPosition(smaller, picture)
  } catch {
    return picture
  } finally {
    URL.revokeObjectURL(address)
    canvas.width = canvas.height = 0 // iOS frees the memory of a canvas late
  }
}

/** Whether one sees through some part. */
function isClear({ data }: ImageData): boolean {
  for (let at = 3; at < data.length; at += 4) if (data[at]! < 255) return true
  return false
}

/** Chromium 80 draws a photo as the camera lay. */
const turnsPhotos = CSS.supports('image-orientation', 'from-image')

/** Puts what the camera noted, its position among it, from one JPEG file into another, so that whoever shows it can turn it. */
async function withPosition(jpeg: Blob, photo: Blob): Promise<Blob> {
  const view = new DataView(await photo.slice(0, 100_000).arrayBuffer())
  let start = 2
  while (view.getUint16(start) === 0xffe0) start += 2 + view.getUint16(start + 2)
  if (view.getUint16(start) !== 0xffe1) return jpeg
  const notes = photo.slice(start, start + 2 + view.getUint16(start + 2))
  return new Blob([jpeg.slice(0, 2), notes, jpeg.slice(2)], { type: jpeg.type })
}
