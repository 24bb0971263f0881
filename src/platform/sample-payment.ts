import { formText } from './http'
import { openLayer } from './layer'
import type { Ending, PaymentOrder } from './payment'
import PaymentSheet from './sample-payment.vue'
import { webRoot } from './site'

/** Pays in the sample shop, whose shopper chooses how the payment ends. */
export async function payInSampleShop({ orderInfo, package: prepared, price }: PaymentOrder): Promise<Ending> {
  const amount = price ?? (orderInfo as Partial<PaymentOrder> | undefined)?.price
  const ending = await openLayer<Ending>(PaymentSheet, { amount: String(amount ?? '').replace(/^[￥¥]/, '') })
  if (ending !== 'ok') return ending ?? 'fail cancel'
  const answer = await fetch(webRoot + '/index.php?r=sample/pay', {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
    body: formText(orderInfo ? { orderInfo } : { package: prepared }),
  })
  const { code, msg } = await answer.json()
  return code === 0 ? 'ok' : `fail ${msg}`
}
