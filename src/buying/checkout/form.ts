/** Questions that the operator asks with an order. The answers are written into the record, which goes back whole. */
export interface OrderForm { is_form?: number | string, name?: string, list?: FormField[] }

export interface FormField {
  name?: string
  type?: 'text' | 'textarea' | 'time' | 'date' | 'radio' | 'checkbox' | 'uploadImg'
  required?: number | string
  tip?: string
  /** The answer: a text, a time, a date or a picture's address. */
  default?: string
  default_list?: FormOption[] | null
}
export interface FormOption { name?: string, is_selected?: number | string }

export const isSelected = ({ is_selected }: FormOption): boolean => Number(is_selected) === 1

const isAnswered = ({ type, default: answer, default_list }: FormField): boolean =>
  type === 'radio' || type === 'checkbox' ? (default_list ?? []).some(isSelected) : Boolean(answer)

/** What to tell a shopper who left out a required answer. */
export function formComplaint(form: OrderForm | null | undefined): string | undefined {
  if (Number(form?.is_form) !== 1) return undefined
  const complete = (form!.list ?? []).every(field => Number(field.required) !== 1 || isAnswered(field))
  return complete ? undefined : `请填写${form!.name || '表单信息'}，加‘*’为必填项`
}

/** A tap on an option: of a radio field one is chosen, of a checkbox field any number. */
export function selectOption({ type, default_list }: FormField, option: FormOption): void {
  if (type === 'radio') for (const each of default_list ?? []) each.is_selected = Number(each === option)
  else if (type === 'checkbox') option.is_selected = Number(!isSelected(option))
}
