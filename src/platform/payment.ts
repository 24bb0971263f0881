import { Capacitor, registerPlugin } from '@capacitor/core'
import { passed, wasCancelled } from './callback'
import { nextEvent } from './device'
import { showLoading } from './feedback'
import { wechat } from './wechat'

/** What the server prepared: the record's own fields, or `orderInfo` where a payment service is named. */
export interface PaymentOrder {
  provider?: 'wxpay' | 'alipay'
  orderInfo?: unknown
  /** The sample shop says on its sheet what will be paid. */
  amount?: string
  package?: string
  [prepared: string]: unknown
}

/** How a payment ended. Only what the payment service calls paid is paid; what nobody knows may be. */
export type Ending = 'paid' | 'failed' | 'cancelled' | 'unknown'
export interface Payment {
  ending: Ending
  /** For the shopper, where there is more to say than that. */
  reason?: string
  /** Nobody knows yet how it ended. Whoever goes on paying in the payment's app may still bring a result, much later or never. */
  late?: Promise<Payment>
}

const failed = (reason?: string): Payment => ({ ending: 'failed', reason })

/** Whether anything can be paid here: the payment services are apps, which browsers don't reach. The sample shop brings its own. */
export const canPay = (): boolean => Capacitor.isNativePlatform() || !import.meta.env.VITE_SITE_ROOT

/** Pays on the phone. */
export async function requestPayment(order: PaymentOrder): Promise<Payment> {
  if (!canPay()) return failed('浏览器里不能付款，请在手机应用里付款')
  if (!Capacitor.isNativePlatform()) return (await import('./sample-payment')).payInSampleShop(order)
  const paying = order.provider === 'alipay' ? payByAlipay(order) : payByWechat(order)
  return Promise.race([paying, backByHand(paying, order.provider)])
}

/**
 * Shoppers who leave the payment's app by the phone's own ways come back without a result. A late one still gets its time, as long as
 * they stay: phones also ask in between whether the other app may open. On Android the result comes before the return. If WeChat doesn't
 * open it may give no result either; Alipay then pays on a page of its own inside the client, and tells how that ended.
 */
async function backByHand(paying: Promise<Payment>, provider: PaymentOrder['provider']): Promise<Payment> {
  let hasEnded = false
  const end = paying.then(() => { hasEnded = true })
  let hasLeft = false
  try {
    while (!hasEnded) {
      // Both at once: phones may sleep as soon as the client has left the screen.
      const [left, back] = await Promise.all([nextEvent('pause'), nextEvent('resume')])
      const seen = showLoading({ title: hasLeft ? '正在确认付款结果' : '正在打开付款应用', mask: true })
      const isOver = await Promise.race([passed(hasLeft ? 10_000 : 15_000), left.happened, end])
      seen()
      if (isOver && !hasLeft && provider === 'alipay') break
      if (isOver) return { ending: 'unknown', late: paying }
      await back.happened
      hasLeft = true
    }
  } catch (error) {
    console.warn(error)
  }
  return new Promise<never>(() => {}) // the payment's own ending counts
}

/** Fields by their names in small letters, since servers write `prepay_id`, `prepayid` and `prepayId`. */
function fieldsOf({ orderInfo, ...prepared }: PaymentOrder): Record<string, string> {
  const record = typeof orderInfo === 'object' && orderInfo ? { ...prepared, ...orderInfo } : prepared
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name.toLowerCase().replaceAll('_', ''), String(value ?? '')]))
}

async function payByWechat(order: PaymentOrder): Promise<Payment> {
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
  if (!Object.values(prepared).every(Boolean)) return failed('商家的微信支付信息不完整，请换一种支付方式')
  try {
    const { CapacitorWechat } = await wechat()
    const paying = CapacitorWechat.sendPaymentRequest(prepared)
    return await paying.then(() => ({ ending: 'paid' }), error => ({ ending: wasCancelled(error) ? 'cancelled' : 'failed' }))
  } catch (reason) {
    return failed((reason as Error).message)
  }
}

/** The app's own bridge to Alipay's SDK: takes the text that the server signed, and gives the SDK's answer. */
interface AlipayPlugin { pay(order: { orderInfo: string }): Promise<{ resultStatus: string, memo?: string }> }
const Alipay = registerPlugin<AlipayPlugin>('Alipay')

/** What Alipay's SDK says for certain. It also reports that it doesn't know, as where the network broke off. */
const alipayEndings: Record<string, Ending> = { 9000: 'paid', 6001: 'cancelled', 4000: 'failed' }

async function payByAlipay(order: PaymentOrder): Promise<Payment> {
  if (!Capacitor.isPluginAvailable('Alipay')) return failed('这个版本的应用还不支持支付宝，请换一种支付方式')
  const { orderinfo, orderstring, orderstr } = fieldsOf(order)
  const orderInfo = typeof order.orderInfo === 'string' ? order.orderInfo : orderinfo || orderstring || orderstr
  if (!orderInfo) return failed('商家的支付宝信息不完整，请换一种支付方式')
  try {
    const { resultStatus } = await Alipay.pay({ orderInfo })
    return { ending: alipayEndings[resultStatus] ?? 'unknown' }
  } catch (error) {
    console.warn(error)
    return { ending: 'unknown' }
  }
}
