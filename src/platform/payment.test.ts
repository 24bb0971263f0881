import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'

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
/** What the phone tells: the client leaves the screen, or is back. */
const listeners = new Map<string, Set<(data: object) => void>>()
async function happen(name: string): Promise<void> {
  listeners.get(name)?.forEach(listener => listener({}))
  await vi.advanceTimersByTimeAsync(0)
}
vi.mock('@capacitor/app', () => ({
  App: { addListener: async (name: string, listener: (data: object) => void) => {
    listeners.set(name, (listeners.get(name) ?? new Set()).add(listener))
    return { remove: async () => listeners.get(name)!.delete(listener) }
  } },
}))

const { feedback } = await import('./feedback')
const { requestPayment } = await import('./payment')

beforeEach(() => {
  asked.length = 0
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  Object.assign(phone, { native: true, installed: true, alipay: true, answer: async () => undefined })
  vi.stubEnv('VITE_WECHAT_APP_ID', 'wx1')
  vi.stubEnv('VITE_SITE_ROOT', 'https://shop.example')
})

const prepared = { timeStamp: '1700000000', nonceStr: 'n', package: 'prepay_id=wx7', signType: 'MD5', paySign: 's', mch_id: 15 }
const rejected = (message: string) => async () => { throw new Error(message) }
const alipay = { provider: 'alipay', orderInfo: 'signed' } as const

test.each([
  ['WeChat took the money', prepared, {}, { ending: 'paid' }],
  ['the shopper left WeChat', prepared, { answer: rejected('User cancelled') }, { ending: 'cancelled' }],
  ['WeChat reports an error', prepared, { answer: rejected('WeChat error (-1)') }, { ending: 'failed' }],
  ['no WeChat', prepared, { installed: false }, { ending: 'failed', reason: '没有找到微信，请先安装微信' }],
  ['no merchant from the server', { ...prepared, mch_id: undefined }, {}, { ending: 'failed', reason: '商家的微信支付信息不完整，请换一种支付方式' }],
  ['a browser', prepared, { native: false }, { ending: 'failed', reason: '浏览器里不能付款，请在手机应用里付款' }],
  ['Alipay took the money', alipay, { answer: async () => ({ resultStatus: '9000' }) }, { ending: 'paid' }],
  ['Alipay is still working on it', alipay, { answer: async () => ({ resultStatus: '8000' }) }, { ending: 'unknown' }],
  ['the shopper left Alipay', alipay, { answer: async () => ({ resultStatus: '6001' }) }, { ending: 'cancelled' }],
  ['Alipay breaks off', alipay, { answer: rejected('gone') }, { ending: 'unknown' }],
  ['no Alipay', alipay, { alipay: false }, { ending: 'failed', reason: '这个版本的应用还不支持支付宝，请换一种支付方式' }],
])('%s', async (_, order, state, expected) => {
  Object.assign(phone, state)
  expect(await requestPayment(order)).toEqual(expected)
})

describe('with the phone\'s clock', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  /** Opens WeChat, whose answer the result gives. */
  async function openWechat() {
    let answer = () => {}
    phone.answer = () => new Promise<void>(done => { answer = done })
    const payment = requestPayment(prepared)
    await vi.advanceTimersByTimeAsync(100)
    await happen('pause')
    return { payment, answer: () => answer() }
  }

  test('whoever leaves the payment\'s app by hand is told to wait; then nobody knows how it ended, until they return there', async () => {
    const { payment, answer } = await openWechat()
    await happen('resume')
    await vi.advanceTimersByTimeAsync(5000)
    expect(feedback.loading?.title).toBe('正在确认付款结果')
    await vi.advanceTimersByTimeAsync(6000)
    const { ending, late } = await payment
    expect(ending).toBe('unknown')
    expect(feedback.loading).toBeNull()
    await happen('pause')
    answer()
    expect(await late).toEqual({ ending: 'paid' })
  })

  test('an app that neither opens nor answers is waited for under a sign, and not for ever', async () => {
    phone.answer = () => new Promise(() => {})
    const payment = requestPayment(prepared)
    await vi.advanceTimersByTimeAsync(1000)
    expect(feedback.loading).toEqual(expect.objectContaining({ title: '正在打开付款应用', mask: true }))
    await vi.advanceTimersByTimeAsync(15_000)
    expect(await payment).toMatchObject({ ending: 'unknown' })
    expect(feedback.loading).toBeNull()
  })

  test('Alipay without its app pays inside the client, however long the shopper takes', async () => {
    phone.answer = () => new Promise(done => setTimeout(done, 90_000, { resultStatus: '9000' }))
    const payment = requestPayment(alipay)
    await vi.advanceTimersByTimeAsync(30_000)
    expect(feedback.loading).toBeNull()
    await happen('pause') // for the code that the bank has sent
    await happen('resume')
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await payment).toEqual({ ending: 'paid' })
  })

  test('a payment that has ended before the client is back leaves nothing behind', async () => {
    const { payment, answer } = await openWechat()
    answer()
    expect(await payment).toEqual({ ending: 'paid' })
    await happen('resume')
    expect(feedback.loading).toBeNull()
  })

  test('nor does one that never left the client', async () => {
    phone.installed = false
    await requestPayment(prepared)
    await happen('pause')
    await happen('resume')
    expect(feedback.loading).toBeNull()
  })

  test('the time for a late result runs only while the shopper is back', async () => {
    const { payment, answer } = await openWechat()
    await happen('resume') // the phone has asked whether WeChat may open
    await vi.advanceTimersByTimeAsync(1000)
    await happen('pause')
    await vi.advanceTimersByTimeAsync(60_000)
    answer()
    expect(await payment).toEqual({ ending: 'paid' })
    expect(feedback.loading).toBeNull()
  })
})

const orderInfo = { partnerid: '15', prepayid: 'wx7', noncestr: 'n', timestamp: 1700000000, package: 'Sign=WXPay', sign: 's', price: 9 }

test.each([
  ['prepared parameters', prepared],
  ['an app order', { provider: 'wxpay', orderInfo } as const],
])('WeChat gets its order from %s', async (_, order) => {
  await requestPayment(order)
  expect(asked).toEqual([{ partnerId: '15', prepayId: 'wx7', nonceStr: 'n', timeStamp: '1700000000', package: 'Sign=WXPay', sign: 's' }])
})
