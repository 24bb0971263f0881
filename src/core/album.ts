import { notice, showLoading } from '@/platform/feedback'
import { downloadFile } from '@/platform/http'
import { saveImageToPhotosAlbum } from '@/platform/images'
import { getSetting, type Settings } from '@/platform/permissions'
import { getauth } from './permission'

/** Ends the saving that runs. */
let saving: (() => void) | undefined

const begin = (): void => { saving = showLoading({ title: '正在保存图片' }) }

function end(): void {
  saving?.()
  saving = undefined
}

/** Saves a picture of the web in the phone's album, and says how that went, unless `saved` does so itself. */
export function savePicture(url: string, saved: string | (() => void) = '保存成功', lost = '图片下载失败'): void {
  if (!url || saving) return
  begin()
  downloadFile({
    url,
    success: ({ tempFilePath }) => saveFile(tempFilePath, saved),
    fail: ({ errMsg }) => {
      end()
      void notice(`${errMsg};${url}`, { title: lost })
    },
  })
}

const scope = 'scope.writePhotosAlbum'
const isAllowed = ({ authSetting }: Settings): boolean => authSetting[scope] === true

/** Where the shopper hasn't allowed it yet, or has refused, the client asks and tries once more. */
function saveFile(filePath: string, saved: string | (() => void)): void {
  saveImageToPhotosAlbum({
    filePath,
    success: () => typeof saved === 'string' ? void notice(saved) : saved(),
    fail: ({ errMsg }) => getSetting({
      scope,
      success: settings => {
        if (isAllowed(settings)) return void notice(errMsg, { title: '图片保存失败' })
        getauth({
          author: scope,
          content: '小程序需要授权保存到相册',
          success: now => {
            if (!isAllowed(now) || saving) return
            begin()
            saveFile(filePath, saved)
          },
        })
      },
    }),
    complete: end,
  })
}
