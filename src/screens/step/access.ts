import { follow } from '@/core/changes'
import { request, type RequestOptions } from '@/core/request'
import type { Result } from '@/platform/callback'
import { notice, showLoading } from '@/platform/feedback'
import { isSeen, type Asker, type Page } from '@/platform/page'
import { isReadingSteps, readSteps } from '@/platform/pedometer'
import { authorize, getSetting, openSetting } from '@/platform/permissions'

/** Tells the shopper what went wrong, as long as the page that wanted it shows. */
export function tell(asker: Asker, content: string): void {
  if (isSeen(asker)) void notice(content)
}

/** The shopper is where the phone reads the steps, or has just come back. */
let away = false
document.addEventListener('visibilitychange', () => {
  if (document.hidden) away = isReadingSteps()
  else setTimeout(() => { away = false }) // by then whoever asks again on return has done so
})

/** Loads again after changes and whenever the shopper is back, but not from a reading: that would never end. */
export const followSteps = (page: Page, load: () => void): void =>
  follow(page, ['money'], () => { if (!away || document.hidden) load() }, { onReturn: true })

/** Asks what the server can only answer with the shopper's steps: they are read anew and sent along. */
export function stepRequest<Data = unknown, Beside = unknown>(asker: Asker, options: RequestOptions<Data, Beside>): void {
  const { data, fail, complete, noHandlerFail, loading, once } = options
  const failed = (failure: Result): void => {
    if (!noHandlerFail) tell(asker, failure.errMsg)
    fail?.(failure)
  }
  const read = loading ? showLoading(loading) : undefined
  readSteps({
    success: steps => request(asker, {
      ...options, method: 'POST', data: { ...steps, ...data }, ...once === undefined && { noHandlerFail: true, fail: failed },
    }),
    fail: failure => {
      failed(failure)
      complete?.(failure)
    },
    complete: read,
  })
}

const scope = 'scope.steps'

/** What a page holds that reads steps. */
export const accessState = () => ({ /** Nobody has refused the client the shopper's steps. */ authorize: true })

type StepPage = Page & ReturnType<typeof accessState> & { /** Reads the steps and shows what they mean. */ loadSteps(): void }

export const access = {
  /** Loads the page once the client may read the shopper's steps. */
  checkPermission(this: StepPage): void {
    const refused = (): void => { this.authorize = false }
    getSetting({
      scope,
      success: ({ authSetting }) => {
        if (this.$.isUnmounted) return
        if (authSetting[scope]) this.loadSteps()
        else authorize({ scope, success: () => this.loadSteps(), fail: refused })
      },
      fail: refused,
    })
  },

  openSetting(this: StepPage): void {
    openSetting({
      scope,
      success: ({ authSetting }) => {
        if (!authSetting[scope]) return
        this.authorize = true
        this.loadSteps()
      },
    })
  },
}
