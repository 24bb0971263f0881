import { Capacitor, registerPlugin } from '@capacitor/core'
import { settle, wasCancelled, type Callbacks, type Result } from './callback'
import { nextEvent } from './device'
import { wechat } from './wechat'

/** What the server prepared: the record's own fields, or `orderInfo` where a payment service is named. */
export interface PaymentOrder {
  provider?: 'wxpay' | 'alipay'
  orderInfo?: unknown
  price?: number | string
  package?: string
  [prepared: string]: unknown
}

/** "fail" may go on with a reason for the shopper. */
export type Ending = 'ok' | 'fail' | 'fail cancel' | `fail ${string}`

/** Pays on the phone. Only what the payment service calls paid ends in `success`. */
export function requestPayment({ success, fail, complete, ...order }: PaymentOrder & Callbacks): void {
  const work = async (): Promise<Result> => {
    const ending = await pay(order).catch((error: unknown) => {
      console.warn(error)
      return 'fail'
    })
    const result = { errMsg: 'requestPayment:' + ending }
    if (ending !== 'ok') throw result
    return result
  }
  void settle(work(), { success, fail, complete })
}

async function pay(order: PaymentOrder): Promise<Ending> {
  if (!Capacitor.isNativePlatform()) {
    if (!import.meta.env.VITE_SITE_ROOT) return (await import('./sample-payment')).payInSampleShop(order)
    return 'fail 浏览器里不能付款，请在手机应用里付款'
  }
  return Promise.race([order.provider === 'alipay' ? payByAlipay(order) : payByWechat(order), backByHand()])
}

/** Shoppers who leave the payment's app by the phone's own ways come back without a result. A late one still gets its time. */
async function backByHand(): Promise<Ending> {
  try {
    await (await nextEvent('pause')).happened
    await (await nextEvent('resume')).happened
    await new Promise(done => setTimeout(done, 10_000))
    return 'fail 没有收到付款结果，请核对订单后再付款'
  } catch {
    return new Promise<never>(() => {}) // the payment's own ending counts
  }
}

/** Fields by their names in small letters, since servers write `prepay_id`, `prepayid` and `prepayId`. */
function fieldsOf({ orderInfo, ...prepared }: PaymentOrder): Record<string, string> {
  const record = typeof orderInfo === 'object' && orderInfo ? { ...prepared, ...orderInfo } : prepared
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name.toLowerCase().replaceAll('_', ''), String(value ?? '')]))
}

async function payByWechat(order: PaymentOrder): Promise<Ending> {
  const fields = fieldsOf(order)
  const [, ofPackage] = /^prepay_id=(.+)/.exec(fields.package ?? '') ?? []
  const prepared = {
    partnerId: fields.partnerid || fields.mchid || '',
    prepayId: fields.prepayid || ofPackage || '',
    nonceStr: fields.noncestr || '',
    timeStamp: fields.timestamp || '',
    package: !ofPackage && fields.package || 'Sign=WXPay',
    sign: fields.sign || fields.paysign || '',
  }
  if (!Object.values(prepared).every(Boolean)) return 'fail 商家的微信支付信息不完整，请换一种支付方式'
  try {
    const { CapacitorWechat } = await wechat()
    const paying = CapacitorWechat.sendPaymentRequest(prepared)
    return await paying.then((): Ending => 'ok', error => wasCancelled(error) ? 'fail cancel' : 'fail')
  } catch (reason) {
    return `fail ${(reason as Error).message}`
  }
}

/** The app's own bridge to Alipay's SDK: takes the text that the server signed, and gives the SDK's answer. */
interface AlipayPlugin { pay(order: { orderInfo: string }): Promise<{ resultStatus: string, memo?: string }> }
const Alipay = registerPlugin<AlipayPlugin>('Alipay')

async function payByAlipay(order: PaymentOrder): Promise<Ending> {
  if (!Capacitor.isPluginAvailable('Alipay')) return 'fail 这个版本的应用还不支持支付宝，请换一种支付方式'
  const { orderinfo, orderstring, orderstr } = fieldsOf(order)
  const orderInfo = typeof order.orderInfo === 'string' ? order.orderInfo : orderinfo || orderstring || orderstr
  if (!orderInfo) return 'fail 商家的支付宝信息不完整，请换一种支付方式'
  const { resultStatus } = await Alipay.pay({ orderInfo })
  return resultStatus === '9000' ? 'ok' : resultStatus === '6001' ? 'fail cancel' : 'fail'
}
