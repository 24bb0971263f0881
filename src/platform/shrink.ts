import { withoutNotes } from './picture-notes'
import { withType } from './picture-type'

/** Wide enough for every screen, small enough to upload on the road. The camera gives no more either. */
export const longest = 1600
export const quality = 85

/** Formats that every server takes. */
const common = ['image/jpeg', 'image/png']

async function open(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  await new Promise((done, fail) => Object.assign(image, { onload: done, onerror: fail, src: address }))
  return image
}

/** Paints a picture, smaller where one of its sides is longer than told. */
function paint(canvas: HTMLCanvasElement, image: HTMLImageElement, most: number): CanvasRenderingContext2D {
  const { naturalWidth, naturalHeight } = image
  const scale = Math.min(1, most / Math.max(naturalWidth, naturalHeight))
  canvas.width = Math.round(naturalWidth * scale)
  canvas.height = Math.round(naturalHeight * scale)
  const pen = canvas.getContext('2d')!
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(image, 0, 0, canvas.width, canvas.height)
  return pen
}

/** A photo as small as the camera gives it. None tells where it was taken. */
export async function shrink(file: Blob): Promise<Blob> {
  const picture = await withType(file)
  return await redraw(picture) ?? withoutNotes(picture)
}

/** A smaller picture. None comes of what moves, what is small already and what can't be read. */
async function redraw(picture: Blob): Promise<Blob | undefined> {
  const { type } = picture
  if (/gif|webp|svg/.test(type)) return undefined
  const address = URL.createObjectURL(picture)
  const canvas = document.createElement('canvas')
  try {
    const image = await open(address)
    if (Math.max(image.naturalWidth, image.naturalHeight) <= longest && common.includes(type)) return undefined
    const pen = paint(canvas, image, longest)
    const clear = isClear(pen.getImageData(0, 0, canvas.width, canvas.height))
    if (clear && type !== 'image/png') return undefined // too big for this phone's memory
    const smaller = await new Promise<Blob | null>(done => canvas.toBlob(done, clear ? type : 'image/jpeg', quality / 100))
    if (!smaller || common.includes(type) && smaller.size > picture.size) return undefined
    return turnsPhotos || type !== 'image/jpeg' ? smaller : await withPosition(smaller, picture)
  } catch {
    return undefined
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

/** Puts the note of how the camera lay from one JPEG file into another, so that whoever shows it can turn it. */
async function withPosition(jpeg: Blob, photo: Blob): Promise<Blob> {
  const note = (await withoutNotes(photo.slice(0, 100_000))).slice(2, 38)
  if (new DataView(await note.arrayBuffer()).getUint16(0) !== 0xffe1) return jpeg
  return new Blob([jpeg.slice(0, 2), note, jpeg.slice(2)], { type: jpeg.type })
}

/** What older versions of WeChat take beside a link, with some room: on its way a picture is written anew, as fine as here. */
const smallest = 28_000

/** A picture as WeChat takes it, in the form of a `data:` address. JPEG knows nothing that one sees through: white lies behind it. */
export async function thumbnail(address: string): Promise<string> {
  const image = await open(address)
  const canvas = document.createElement('canvas')
  for (let side = 300; ; side *= .8) {
    const pen = paint(canvas, image, side)
    pen.globalCompositeOperation = 'destination-over'
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    const jpeg = canvas.toDataURL('image/jpeg', .9)
    if (jpeg.length * 3 / 4 < smallest) return jpeg
  }
}
