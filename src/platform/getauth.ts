import type { Callbacks } from './callback'
import { agrees } from './feedback'
import { authorize, getSetting, openSetting, type Scope, type Settings } from './permissions'

interface Wish extends Callbacks<Settings> {
  author: Scope
  /** Why the permission is needed, for somebody who refused it before. */
  content: string
  /** Asks again until the shopper opens the settings. */
  cancel?: boolean
}

/** Makes sure that the shopper has granted a permission. Whoever refuses the first question is left alone. */
export function getauth(wish: Wish): void {
  const { author, content, cancel, success, fail, complete } = wish
  getSetting({
    scope: author,
    fail,
    success: async settings => {
      const granted = settings.authSetting[author]
      if (granted) return success?.(settings)
      if (granted === undefined) {
        return authorize({ scope: author, success: result => success?.({ ...result, authSetting: { [author]: true } }) })
      }
      if (await agrees(content, { title: '是否打开设置页面重新授权', confirmText: '去设置' })) {
        openSetting({ scope: author, success, fail, complete })
      } else if (cancel) getauth(wish)
    },
  })
}
