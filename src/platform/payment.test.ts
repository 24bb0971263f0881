import { beforeEach, expect, test, vi } from 'vitest'

/** What the phone has, and how its payment services answer. */
const phone = { native: true, installed: true, alipay: true, answer: async (): Promise<unknown> => undefined }
const asked: unknown[] = []
const pay = (order: unknown) => {
  asked.push(order)
  return phone.answer()
}
vi.mock('@capacitor/core', () => ({
  Capacitor: { isNativePlatform: () => phone.native, getPlatform: () => 'android', isPluginAvailable: () => phone.alipay },
  registerPlugin: () => ({ pay }),
}))
vi.mock('@capgo/capacitor-wechat', () => ({
  CapacitorWechat: { initialize: async () => {}, isInstalled: async () => ({ installed: phone.installed }), sendPaymentRequest: pay },
}))

const { requestPayment } = await import('./payment')

beforeEach(() => {
  asked.length = 0
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  Object.assign(phone, { native: true, installed: true, alipay: true, answer: async () => undefined })
  vi.stubEnv('VITE_WECHAT_APP_ID', 'wx1')
  vi.stubEnv('VITE_SITE_ROOT', 'https://shop.example')
})

/** The callbacks that ran, in their order, and the last message. */
const ending = (order: Parameters<typeof requestPayment>[0]) => new Promise<string>(done => {
  const called: string[] = []
  requestPayment({
    ...order,
    success: () => called.push('success'),
    fail: () => called.push('fail'),
    complete: ({ errMsg }) => done([...called, errMsg].join(' ')),
  })
})

const prepared = { timeStamp: '1700000000', nonceStr: 'n', package: 'prepay_id=wx7', signType: 'MD5', paySign: 's', mch_id: 15 }
const rejected = (message: string) => async () => { throw new Error(message) }
const alipay = { provider: 'alipay', orderInfo: 'signed' } as const

test.each([
  ['WeChat took the money', prepared, {}, 'success requestPayment:ok'],
  ['the shopper left WeChat', prepared, { answer: rejected('User cancelled') }, 'fail requestPayment:fail cancel'],
  ['WeChat reports an error', prepared, { answer: rejected('WeChat error (-1)') }, 'fail requestPayment:fail'],
  ['no WeChat', prepared, { installed: false }, 'fail requestPayment:fail 没有找到微信，请先安装微信'],
  ['no merchant from the server', { ...prepared, mch_id: undefined }, {}, 'fail requestPayment:fail 商家的微信支付信息不完整，请换一种支付方式'],
  ['a browser', prepared, { native: false }, 'fail requestPayment:fail 浏览器里不能付款，请在手机应用里付款'],
  ['Alipay took the money', alipay, { answer: async () => ({ resultStatus: '9000' }) }, 'success requestPayment:ok'],
  ['Alipay is still working on it', alipay, { answer: async () => ({ resultStatus: '8000' }) }, 'fail requestPayment:fail'],
  ['the shopper left Alipay', alipay, { answer: async () => ({ resultStatus: '6001' }) }, 'fail requestPayment:fail cancel'],
  ['Alipay breaks off', alipay, { answer: rejected('gone') }, 'fail requestPayment:fail'],
  ['no Alipay', alipay, { alipay: false }, 'fail requestPayment:fail 这个版本的应用还不支持支付宝，请换一种支付方式'],
])('%s', async (_, order, state, expected) => {
  Object.assign(phone, state)
  expect(await ending(order)).toBe(expected)
})

const orderInfo = { partnerid: '15', prepayid: 'wx7', noncestr: 'n', timestamp: 1700000000, package: 'Sign=WXPay', sign: 's', price: 9 }

test.each([
  ['prepared parameters', prepared],
  ['an app order', { provider: 'wxpay', orderInfo } as const],
])('WeChat gets its order from %s', async (_, order) => {
  await ending(order)
  expect(asked).toEqual([{ partnerId: '15', prepayId: 'wx7', nonceStr: 'n', timeStamp: '1700000000', package: 'Sign=WXPay', sign: 's' }])
})
