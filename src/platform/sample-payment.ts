import { formText } from './http'
import { openLayer } from './layer'
import type { Ending, Payment, PaymentOrder } from './payment'
import PaymentSheet from './sample-payment.vue'
import { webRoot } from './site'

/** Pays in the sample shop, whose shopper chooses how the payment ends. */
export async function payInSampleShop({ orderInfo, package: prepared, amount }: PaymentOrder): Promise<Payment> {
  const ending = await openLayer<Ending>(PaymentSheet, { amount: amount ?? (orderInfo as Partial<PaymentOrder> | undefined)?.amount })
  if (ending === 'failed' || ending === 'cancelled' || !ending) return { ending: ending ?? 'cancelled' }
  try {
    const answer = await fetch(webRoot + '/index.php?r=sample/pay', {
      method: 'POST',
      headers: { 'content-type': 'application/x-www-form-urlencoded' },
      body: formText(orderInfo ? { orderInfo } : { package: prepared }),
    })
    if (!answer.ok) return { ending: 'unknown' }
    const { code, msg } = await answer.json()
    return Number(code) === 0 ? { ending } : { ending: 'failed', reason: msg }
  } catch {
    return { ending: 'unknown' }
  }
}
