import { twoDigits } from '@/core/timers'
import { isOn, listOf, type Flag, type List } from '@/core/values'

/** Questions that the operator asks with an order. The answers are written into the record, which goes back whole. */
export interface OrderForm { is_form?: Flag, name?: string, list?: List<FormField> }

export interface FormField {
  name?: string
  type?: 'text' | 'textarea' | 'time' | 'date' | 'radio' | 'checkbox' | 'uploadImg'
  required?: Flag
  tip?: string
  /** The answer: a text, a time, a date or a picture's address. Bookings keep their options here, too. */
  default?: string | FormOption[] | Record<string, FormOption | null> | null
  default_list?: List<FormOption>
}
/** Bookings mark what is chosen as `selected`. */
export interface FormOption { name?: string, is_selected?: Flag, selected?: Flag }

export const isSelected = ({ is_selected, selected }: FormOption): boolean => isOn(is_selected ?? selected)

export const answerOf = ({ default: answer }: FormField): string => typeof answer === 'object' ? '' : String(answer ?? '')
export const optionsOf = ({ default: answer, default_list }: FormField): FormOption[] => listOf(default_list ?? answer)

const dayOf = (date: Date): string => [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-')

/** What stands in a field before anybody has answered it: dates begin today, and times at midnight. */
export const firstAnswer = ({ type, default: answer }: FormField, today = new Date()): FormField['default'] =>
  answer || (type === 'date' ? dayOf(today) : type === 'time' ? '00:00' : answer)

const isAnswered = (field: FormField): boolean =>
  field.type === 'radio' || field.type === 'checkbox' ? optionsOf(field).some(isSelected) : Boolean(answerOf(field))

/** What to tell a shopper who left out a required answer. */
export function formComplaint(form: OrderForm | null | undefined): string | undefined {
  if (!form || !isOn(form.is_form)) return undefined
  const complete = listOf(form.list).every(field => !isOn(field.required) || isAnswered(field))
  return complete ? undefined : `请填写${form.name || '表单信息'}，加‘*’为必填项`
}

/** A tap on an option: of a radio field one is chosen, of a checkbox field any number. */
export function selectOption(field: FormField, option: FormOption): void {
  const mark = (each: FormOption, chosen: boolean) =>
    Object.assign(each, field.default_list ? { is_selected: Number(chosen) } : { selected: chosen })
  if (field.type === 'radio') for (const each of optionsOf(field)) mark(each, each === option)
  else if (field.type === 'checkbox') mark(option, !isSelected(option))
}
