import { isOn, listOf, type Flag, type List } from '@/core/values'

/** Questions that the operator asks with an order. The answers are written into the record, which goes back whole. */
export interface OrderForm { is_form?: Flag, name?: string, list?: List<FormField> }

export interface FormField {
  name?: string
  type?: 'text' | 'textarea' | 'time' | 'date' | 'radio' | 'checkbox' | 'uploadImg'
  required?: Flag
  tip?: string
  /** The answer: a text, a time, a date or a picture's address. */
  default?: string
  default_list?: List<FormOption>
}
export interface FormOption { name?: string, is_selected?: Flag }

export const isSelected = ({ is_selected }: FormOption): boolean => isOn(is_selected)

const isAnswered = ({ type, default: answer, default_list }: FormField): boolean =>
  type === 'radio' || type === 'checkbox' ? listOf(default_list).some(isSelected) : Boolean(answer)

/** What to tell a shopper who left out a required answer. */
export function formComplaint(form: OrderForm | null | undefined): string | undefined {
  if (!form || !isOn(form.is_form)) return undefined
  const complete = listOf(form.list).every(field => !isOn(field.required) || isAnswered(field))
  return complete ? undefined : `请填写${form.name || '表单信息'}，加‘*’为必填项`
}

/** A tap on an option: of a radio field one is chosen, of a checkbox field any number. */
export function selectOption({ type, default_list }: FormField, option: FormOption): void {
  if (type === 'radio') for (const each of listOf(default_list)) each.is_selected = Number(each === option)
  else if (type === 'checkbox') option.is_selected = Number(!isSelected(option))
}
