import { hideLoading, showLoading, showModal } from '@/platform/feedback'
import { downloadFile } from '@/platform/http'
import { saveImageToPhotosAlbum } from '@/platform/images'

const notice = (title: string, content: string): void => showModal({ title, content, showCancel: false })

let saving = false

/** Saves a picture of the web in the phone's album, and says how that went. */
export function savePicture(url: string, saved = '保存成功'): void {
  if (!url || saving) return
  const end = () => {
    saving = false
    hideLoading()
  }
  saving = true
  showLoading({ title: '正在保存图片' })
  downloadFile({
    url,
    success: ({ tempFilePath }) => saveImageToPhotosAlbum({
      filePath: tempFilePath,
      success: () => notice('提示', saved),
      fail: ({ errMsg }) => notice('图片保存失败', errMsg),
      complete: end,
    }),
    fail: ({ errMsg }) => {
      end()
      notice('图片下载失败', `${errMsg};${url}`)
    },
  })
}
