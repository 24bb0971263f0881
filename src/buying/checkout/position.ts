import { getUser } from '@/core/user'
import { noticeFailure, warning } from '@/platform/feedback'
import { getauth } from '@/platform/getauth'
import { chooseLocation } from '@/platform/location'

interface Position { longitude: number | '', latitude: number | '' }
let chosen: Position & { shopper?: number } = { longitude: '', latitude: '' }

/** Where this shopper wants to fetch orders, for as long as the client runs. Empty until a place was chosen. */
export function position(): Position {
  const { shopper, ...place } = chosen
  return shopper === getUser()?.id ? place : { longitude: '', latitude: '' }
}

/** The map is open or about to open, which may take some seconds. */
let choosing = false

/** Lets the shopper choose the place that the pickup stores should be near to. `then` gets its address. */
export function choosePosition(then: (address: string) => void): void {
  getauth({
    author: 'scope.userLocation',
    content: '需要获取您的地理位置授权，请到小程序设置中打开授权',
    success: ({ authSetting }) => {
      if (!authSetting['scope.userLocation']) return warning('您取消了授权')
      if (choosing) return
      choosing = true
      chooseLocation({
        success: ({ longitude, latitude, address, name }) => {
          chosen = { longitude, latitude, shopper: getUser()?.id }
          then(address || name)
        },
        fail: noticeFailure,
        complete: () => { choosing = false },
      })
    },
  })
}
