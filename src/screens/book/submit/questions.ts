import { answerOf, type FormField } from '@/buying/checkout/form'
import { isOn, listOf, type Flag, type List } from '@/core/values'

const two = (value: number): string => String(value).padStart(2, '0')
const forms: Record<string, RegExp> = { date: /^\d{4}-\d\d-\d\d$/, time: /^([01]\d|2[0-3]):[0-5]\d$/ }

/** The questions of a booking, and the first date or time that each can be answered with: the one that the server names, if any. */
export function openQuestions(form_list: List<FormField> | undefined, today = new Date()) {
  const day = [today.getFullYear(), two(today.getMonth() + 1), two(today.getDate())].join('-')
  const questions = listOf(form_list)
  const earliest = questions.map(field => forms[field.type ?? '']?.test(answerOf(field)) ? answerOf(field) : undefined)
  const list = questions.map(field => ({
    ...field, default: field.default || (field.type === 'date' ? day : field.type === 'time' ? '00:00' : field.default),
  }))
  return { list, earliest }
}

export interface PayOptions { balance?: Flag, wechat?: Flag }
export type BookingPay = 'WECHAT_PAY' | 'BALANCE_PAY' | ''

/** How a booking is paid: on the phone wherever that is possible. */
export const payTypeOf = (option: PayOptions | null | undefined): BookingPay =>
  !option || isOn(option.wechat) ? 'WECHAT_PAY' : isOn(option.balance) ? 'BALANCE_PAY' : ''
