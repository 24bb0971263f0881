/** A Chinese mobile number with all its digits, whatever stands behind it. */
const whole = /^(?:(?:\+|00)?86[ -]?)?1[3-9](?:[ -]?\d){9}(?!\d)/

/** A Chinese mobile number that lacks digits, or has one too many. */
const isMistyped = (text: string): boolean =>
  !whole.test(text) && /^(?:(?:\+|00)?86)?1[3-9](?:\d{7,8}|\d{10})(?!\d)/.test(text.replace(/[ -]/g, ''))

/** A number that may be written in groups, with a country code before it or a note behind it. */
const long = /^\+?\d[\d -]{8,12}\d/

const forms = [
  long,
  /^\d{6,12}$/, // a mobile phone, or a short number
  /^\d{3,4}-\d{6,9}$/, // an area code in front
]

export const isMobile = (text: string): boolean => long.test(text) && !isMistyped(text)
export const isPhone = (text: string): boolean => forms.some(form => form.test(text)) && !isMistyped(text)
