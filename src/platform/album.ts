import { Capacitor } from '@capacitor/core'
import { notice, showLoading } from './feedback'
import { getauth } from './getauth'
import { downloadFile } from './http'
import { saveImageToPhotosAlbum } from './images'
import { getSetting, type Settings } from './permissions'

/** The pictures that are being saved, and what takes their signs from the screen. */
const saving = new Map<string, () => void>()

const begin = (url: string): void => void saving.set(url, showLoading({ title: '正在保存图片' }))

function end(url: string): void {
  saving.get(url)?.()
  saving.delete(url)
}

/**
 * Whether a browser leaves saving to the shopper. Those inside other apps take no download, and don't say so; those of iPhones and iPads
 * ask first, and put it where no album shows it.
 */
const savesNothing = ({ userAgent, maxTouchPoints } = navigator): boolean =>
  /; wv\)|MicroMessenger|QQ\/|iPhone|iPad/.test(userAgent) || maxTouchPoints > 0 && userAgent.includes('Macintosh')

/** Other sites let browsers show their pictures, but often let no page have them. */
const isElsewhere = (url: string): boolean => new URL(url, location.href).host !== location.host

/** Saves a picture of the web in the phone's album, and says how that went, unless `saved` does so itself. */
export function savePicture(url: string, saved: string | (() => void) = '保存成功', lost = '图片下载失败'): void {
  if (!url || saving.has(url)) return
  const inBrowser = !Capacitor.isNativePlatform()
  const leaveToShopper = () => void notice('请长按图片，把它保存到手机')
  if (inBrowser && savesNothing()) return leaveToShopper()
  begin(url)
  downloadFile({
    url,
    success: ({ tempFilePath }) => saveFile(url, tempFilePath, saved),
    fail: ({ errMsg }) => {
      end(url)
      if (inBrowser && isElsewhere(url)) leaveToShopper()
      else void notice(`${errMsg};${url}`, { title: lost })
    },
  })
}

const scope = 'scope.writePhotosAlbum'
const isAllowed = ({ authSetting }: Settings): boolean => authSetting[scope] === true

/** Where the shopper hasn't allowed it yet, or has refused, the client asks and tries once more. */
function saveFile(url: string, filePath: string, saved: string | (() => void)): void {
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
            if (!isAllowed(now) || saving.has(url)) return
            begin(url)
            saveFile(url, filePath, saved)
          },
        })
      },
    }),
    complete: () => end(url),
  })
}
