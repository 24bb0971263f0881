import { createServer } from 'vite'

/** The client's own modules, for a browser that tries one of them. */
export async function startModules(): Promise<{ url: string, close(): Promise<void> }> {
  const server = await createServer({ server: { port: 0, watch: null }, logLevel: 'error' })
  await server.listen()
  return { url: server.resolvedUrls!.local[0]! + 'update.html', close: () => server.close() }
}

/**
 * A script for such a browser: it paints a picture, red on the left, shrinks it and gives the result as an address.
 * A photo was taken upright: the camera notes that its left side belongs to the top.
 */
export const shrinkPicture = (width: number, height: number, type: string, ground = 'blue'): string => `(async () => {
  const { shrink } = await import('/src/platform/shrink.ts')
  const canvas = Object.assign(document.createElement('canvas'), { width: ${width}, height: ${height} })
  const pen = canvas.getContext('2d')
  for (const [color, share] of [['${ground}', 1], ['red', 1 / 4]]) {
    pen.fillStyle = color
    pen.fillRect(0, 0, ${width} * share, ${height})
  }
  const picture = await new Promise(done => canvas.toBlob(done, '${type}'))
  const upright = [
    255, 225, 0, 34, 69, 120, 105, 102, 0, 0, 77, 77, 0, 42, 0, 0, 0, 8, 0, 1, 1, 18, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0,
  ]
  const photo = ['${type}' === 'image/jpeg' ? new Uint8Array(upright) : '', picture.slice(2)]
  const reader = new FileReader()
  reader.readAsDataURL(await shrink(new Blob([picture.slice(0, 2), ...photo])))
  await new Promise(done => { reader.onload = done })
  return reader.result
})()`

/** A script that shows a picture as today's phones do, and tells its size and the colour in the middle of its upper edge. */
export const lookAt = (address: string): string => `(async () => {
  const image = Object.assign(new Image(), { src: '${address}' })
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')
  pen.drawImage(image, 0, 0)
  const [red, , blue, cover] = pen.getImageData(width / 2, 5, 1, 1).data
  return [image.src.split(/[:;]/)[1], width, height, !cover ? 'clear' : red + blue < 20 ? 'black' : red > blue ? 'red' : 'blue'].join(' ')
})()`
