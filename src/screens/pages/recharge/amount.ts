import { isUnclear, typedNumber, unclearAmount } from '@/core/typed'
import { numberOf, type Figure } from '@/core/values'

export interface RechargeOption { pay_price?: Figure, /** What the shop puts on top. */ send_price?: Figure }

interface Recharge { pay_price: Figure, send_price: Figure }

/**
 * What would be recharged: an option, or the amount that the shopper typed, which brings what the same option does. A text says why
 * that can't be.
 */
export function rechargeOf(option: RechargeOption | undefined, typed: string, options: RechargeOption[] = []): Recharge | string {
  if (option) return numberOf(option.pay_price) > 0 ? { pay_price: option.pay_price!, send_price: option.send_price ?? 0 } : '请选择充值金额'
  if (isUnclear(typed)) return unclearAmount
  const amount = typedNumber(typed)
  if (!(amount >= 0.01)) return '充值金额不能小于0.01'
  const same = options.find(({ pay_price }) => numberOf(pay_price) === amount)
  return { pay_price: String(amount), send_price: same?.send_price ?? 0 }
}
