import { Capacitor } from '@capacitor/core'
import { settle, wasCancelled, type Callbacks, type Result } from './callback'
import { agrees, noticeFailure, showActionSheet, showLoading } from './feedback'
import { openLayer } from './layer'
import { load } from './load'
import { visitSettings } from './permissions'
import { withType } from './picture-type'

interface Chosen extends Result {
  /** Addresses that show the pictures while the client runs. */
  tempFilePaths: string[]
  tempFiles: File[]
}

/** Lets the shopper pick pictures or take one. They come as small as they can be sent. Choosing none ends in `fail`. */
export function chooseImage({ count = 9, ...callbacks }: { count?: number } & Callbacks<Chosen>): void {
  const pick = Capacitor.isNativePlatform() ? phonePictures : browserPictures
  const work = async (): Promise<Chosen> => {
    const picked = (await pick(count)).slice(0, count)
    const { shrink } = await load(() => import('./shrink'))
    const read = showLoading({ title: '正在处理图片', mask: true })
    const tempFiles = await readPictures(picked, shrink).finally(read)
    return { errMsg: 'chooseImage:ok', tempFiles, tempFilePaths: tempFiles.map(file => URL.createObjectURL(file)) }
  }
  void settle(work(), callbacks)
}

type Picked = () => Promise<Blob>

async function readPictures(picked: Picked[], shrink: (picture: Blob) => Promise<Blob>): Promise<File[]> {
  const files: File[] = []
  for (const read of picked) { // one by one, since a photo takes some fifty megabytes while it is drawn
    const picture = await shrink(await read())
    files.push(new File([picture], 'picture.' + extension(picture.type), { type: picture.type }))
  }
  return files
}

function browserPictures(count: number): Promise<Picked[]> {
  const input = document.body.appendChild(document.createElement('input'))
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  return new Promise<Picked[]>((done, fail) => {
    input.onchange = () => done([...input.files ?? []].map(file => async () => file))
    input.oncancel = () => fail(cancelled())
    input.click()
  }).finally(() => input.remove())
}

const cancelled = () => new Error('chooseImage:fail cancel')

async function phonePictures(count: number): Promise<Picked[]> {
  const photo = await wantsPhoto()
  const [{ Camera }, { longest, quality }] = await Promise.all([import('@capacitor/camera'), import('./shrink')])
  const size = { quality, targetWidth: longest, targetHeight: longest } // Android heeds it for the camera alone
  const pictures = await (photo
    ? Camera.takePhoto(size).then(taken => [taken])
    : Camera.chooseFromGallery({ ...size, allowMultipleSelection: count > 1, limit: count }).then(({ results }) => results)
  ).catch((error: Error & { code?: string }) => explain(error, photo))
  // The phone's files lie under the client's own address. A path without it isn't taken for a request to the network.
  return pictures.map(({ webPath = '' }) => () => fetchPicture(webPath.replace(/^https?:\/\/[^/]+/, '')))
}

const refusals: Record<string, string> = {
  'OS-PLUG-CAMR-0003': '您没有允许使用相机，请到设置中打开',
  'OS-PLUG-CAMR-0005': '您没有允许读取相册，请到设置中打开',
}

/** Says why the phone gave no picture. After a refusal the shopper can change the settings, and try again then. */
async function explain(error: Error & { code?: string }, photo: boolean): Promise<never> {
  if (wasCancelled(error)) throw cancelled()
  const refusal = refusals[error.code ?? '']
  if (refusal) {
    if (await agrees(refusal, { confirmText: '去设置' })) void visitSettings()
    throw cancelled()
  }
  console.warn(error)
  throw new Error(error.code === 'OS-PLUG-CAMR-0007' ? '这台手机没有相机' : photo ? '相机没有拍到照片，请重试' : '没有读到相册里的图片，请重试')
}

/** Whether the shopper takes a picture, or else picks some. */
const wantsPhoto = () => new Promise<boolean>((done, fail) => showActionSheet({
  itemList: ['拍照', '从相册选择'],
  success: ({ tapIndex }) => done(tapIndex === 0),
  fail: () => fail(cancelled()),
}))

async function fetchPicture(path: string): Promise<Blob> {
  const response = await fetch(path)
  if (!response.ok) throw new Error('图片读取失败')
  return response.blob()
}

const extensions: Record<string, string> = {
  'image/png': 'png', 'image/gif': 'gif', 'image/webp': 'webp', 'image/svg+xml': 'svg', 'image/heic': 'heic',
}
const extension = (type: string): string => extensions[type] ?? 'jpg'

/** Shows pictures over the whole screen, beginning with the one at `current`. */
export function previewImage({ urls, current = 0, ...callbacks }: { urls: string[], current?: number } & Callbacks): void {
  const work = async (): Promise<Result> => {
    const { default: Preview } = await load(() => import('./picture-preview.vue'))
    void openLayer(Preview, { urls, start: current })
    return { errMsg: 'previewImage:ok' }
  }
  void settle(work(), { fail: noticeFailure, ...callbacks })
}

/** Keeps a picture: in the photo album of a phone, as a download of a browser. */
export function saveImageToPhotosAlbum({ filePath, ...callbacks }: { filePath: string } & Callbacks): void {
  const work = async (): Promise<Result> => {
    await (Capacitor.isNativePlatform() ? saveToAlbum(filePath) : download(filePath))
    return { errMsg: 'saveImageToPhotosAlbum:ok' }
  }
  void settle(work(), callbacks)
}

const album = import.meta.env.APP_NAME.replace(/["*/:<>?\\|]/g, ' ') // it is a folder, and Android takes none with these

async function saveToAlbum(filePath: string): Promise<void> {
  const path = await dataUrl(await readPicture(filePath))
  const { Media } = await import('@capacitor-community/media')
  const save = async () => {
    if (Capacitor.getPlatform() !== 'android') return Media.savePhoto({ path })
    await Media.createAlbum({ name: album }).catch(() => { /* it is there already */ })
    const albums = await Media.getAlbumsPath()
    return Media.savePhoto({ path, albumIdentifier: `${albums.path}/${album}` })
  }
  await save().catch(error => {
    console.warn(error)
    throw new Error('没有存进相册，请检查手机的存储空间')
  })
}

/** A server may send a page that says what went wrong. */
async function readPicture(path: string): Promise<Blob> {
  const file = await withType(await fetchPicture(path))
  if (!file.type.startsWith('image/')) throw new Error('服务器给出的不是图片')
  return file
}

const dataUrl = (blob: Blob) => new Promise<string>((done, fail) => {
  const reader = new FileReader()
  reader.onload = () => done(String(reader.result))
  reader.onerror = () => fail(new Error('图片读取失败'))
  reader.readAsDataURL(blob)
})

async function download(filePath: string): Promise<void> {
  const blob = await readPicture(filePath)
  const href = URL.createObjectURL(blob)
  Object.assign(document.createElement('a'), { href, download: `${album}-${Date.now()}.${extension(blob.type)}` }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
}
