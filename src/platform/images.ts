import { Capacitor } from '@capacitor/core'
import { settle, wasCancelled, type Callbacks, type Result } from './callback'
import { showActionSheet } from './feedback'
import { openLayer } from './layer'

type Source = 'album' | 'camera'

interface Chosen extends Result {
  /** Addresses that show the pictures while the client runs. */
  tempFilePaths: string[]
  tempFiles: File[]
}

/** Wide enough for every screen, small enough to upload on the road. */
const shrunk = { quality: 85, targetWidth: 1600, targetHeight: 1600 }

interface Choosing extends Callbacks<Chosen> { count?: number, sourceType?: Source[] }

/** Lets the shopper pick pictures or take one. Choosing none ends in `fail`. */
export function chooseImage({ count = 9, sourceType = ['album', 'camera'], ...callbacks }: Choosing): void {
  const pick = Capacitor.isNativePlatform() ? phonePictures : browserPictures
  const work = async (): Promise<Chosen> => {
    const files = await pick(count, sourceType).catch(error => {
      throw new Error('chooseImage:fail ' + (wasCancelled(error) ? 'cancel' : error?.message))
    })
    const tempFiles = files.slice(0, count)
    return { errMsg: 'chooseImage:ok', tempFiles, tempFilePaths: tempFiles.map(file => URL.createObjectURL(file)) }
  }
  void settle(work(), callbacks)
}

function browserPictures(count: number, sourceType: Source[]): Promise<File[]> {
  const input = document.body.appendChild(document.createElement('input'))
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  if (!sourceType.includes('album')) input.capture = 'environment'
  return new Promise<File[]>((done, fail) => {
    input.onchange = () => done([...input.files ?? []])
    input.oncancel = () => fail(new Error('cancel'))
    input.click()
  }).finally(() => input.remove())
}

async function phonePictures(count: number, sourceType: Source[]): Promise<File[]> {
  const source = sourceType.length > 1 ? await askSource() : sourceType[0]
  const { Camera } = await import('@capacitor/camera')
  const pictures = source === 'camera'
    ? [await Camera.takePhoto(shrunk)]
    : (await Camera.chooseFromGallery({ ...shrunk, allowMultipleSelection: count > 1, limit: count })).results
  return Promise.all(pictures.map(({ webPath = '' }) => readFile(webPath)))
}

const askSource = () => new Promise<Source>((done, fail) => showActionSheet({
  itemList: ['拍照', '从相册选择'],
  success: ({ tapIndex }) => done(tapIndex === 0 ? 'camera' : 'album'),
  fail: () => fail(new Error('cancel')),
}))

/** The phone's files lie under the client's own address. A path without it isn't taken for a request to the network. */
async function readFile(webPath: string): Promise<File> {
  const blob = await fetchPicture(webPath.replace(/^https?:\/\/[^/]+/, ''))
  const type = blob.type || 'image/jpeg'
  return new File([blob], 'picture.' + extension(type), { type })
}

async function fetchPicture(path: string): Promise<Blob> {
  const response = await fetch(path)
  if (!response.ok) throw new Error('图片读取失败')
  return response.blob()
}

const extensions: Record<string, string> = { 'image/png': 'png', 'image/gif': 'gif', 'image/webp': 'webp', 'image/svg+xml': 'svg' }
const extension = (type: string): string => extensions[type] ?? 'jpg'

/** Shows pictures over the whole screen, beginning with `current`, an address or its position. */
export function previewImage({ urls, current = 0, ...callbacks }: { urls: string[], current?: string | number } & Callbacks): void {
  const work = async (): Promise<Result> => {
    const { default: Preview } = await import('./picture-preview.vue')
    const start = typeof current === 'number' ? current : urls.indexOf(current)
    void openLayer(Preview, { urls, start: Math.max(0, start) })
    return { errMsg: 'previewImage:ok' }
  }
  void settle(work(), callbacks)
}

/** Keeps a picture: in the photo album of a phone, as a download of a browser. */
export function saveImageToPhotosAlbum({ filePath, ...callbacks }: { filePath: string } & Callbacks): void {
  const work = async (): Promise<Result> => {
    await (Capacitor.isNativePlatform() ? saveToAlbum(filePath) : download(filePath))
    return { errMsg: 'saveImageToPhotosAlbum:ok' }
  }
  void settle(work(), callbacks)
}

const album = 'Tessamo'

async function saveToAlbum(filePath: string): Promise<void> {
  const { Media } = await import('@capacitor-community/media')
  const path = /^https?:/.test(filePath) ? filePath : await dataUrl(await fetchPicture(filePath))
  if (Capacitor.getPlatform() !== 'android') return void await Media.savePhoto({ path })
  await Media.createAlbum({ name: album }).catch(() => { /* it is there already */ })
  const albums = await Media.getAlbumsPath()
  await Media.savePhoto({ path, albumIdentifier: `${albums.path}/${album}` })
}

const dataUrl = (blob: Blob) => new Promise<string>((done, fail) => {
  const reader = new FileReader()
  reader.onload = () => done(String(reader.result))
  reader.onerror = () => fail(new Error('图片读取失败'))
  reader.readAsDataURL(blob)
})

async function download(filePath: string): Promise<void> {
  const blob = await fetchPicture(filePath)
  const href = URL.createObjectURL(blob)
  Object.assign(document.createElement('a'), { href, download: `tessamo-${Date.now()}.${extension(blob.type)}` }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
}
