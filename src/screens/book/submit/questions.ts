import { answerOf, firstAnswer, type FormField } from '@/buying/checkout/form'
import { isOn, listOf, type Flag, type List } from '@/core/values'

const forms: Record<string, RegExp> = { date: /^\d{4}-\d\d-\d\d$/, time: /^([01]\d|2[0-3]):[0-5]\d$/ }

/** The questions of a booking, and the first date or time that each can be answered with: the one that the server names, if any. */
export function openQuestions(form_list: List<FormField> | undefined, today = new Date()) {
  const questions = listOf(form_list)
  const earliest = questions.map(field => forms[field.type ?? '']?.test(answerOf(field)) ? answerOf(field) : undefined)
  const list = questions.map(field => ({ ...field, default: firstAnswer(field, today) }))
  return { list, earliest }
}

export interface PayOptions { balance?: Flag, wechat?: Flag }
export type BookingPay = 'WECHAT_PAY' | 'BALANCE_PAY' | ''

/** How a booking is paid: from the balance only where the phone can't pay, or where the shop offers nothing else. */
export const payTypeOf = (option: PayOptions | null | undefined, phonePays: boolean): BookingPay =>
  isOn(option?.balance) && !(phonePays && isOn(option?.wechat)) ? 'BALANCE_PAY' : !option || isOn(option.wechat) ? 'WECHAT_PAY' : ''
