/**
 * What people type and paste, read as they mean it. Contacts and messages write numbers in groups and put marks around them
 * that nobody sees; Chinese keyboards have wide digits.
 */

/** A name or another line of text. What stands inside it stays. */
export const typedText = (text: string): string => text
  .replace(/[０-９]/g, digit => digit.normalize('NFKC'))
  .replace(/^[\s\p{Cf}]+|[\s\p{Cf}]+$/gu, '')

const plain = (text: string): string => text.normalize('NFKC').replace(/\p{Cf}/gu, '').trim().replace(/\s+/g, ' ')

/** A code of letters and digits. Two long ones stay apart. */
export function typedCode(text: string): string {
  const parts = plain(text).split(' ')
  return parts.join(parts.filter(({ length }) => length >= 10).length > 1 ? ' ' : '')
}

/** The digits of a Chinese mobile phone's number, as many as there are yet. */
export const mobileDigits = (text: string): string | undefined =>
  /^(?:(?:\+|00)?86)?(1\d*)$/.exec(typedCode(text).replace(/[\p{Pd}()]/gu, ''))?.[1]

/**
 * A phone number. One of a Chinese mobile phone is its eleven digits, however it was written. No number has more than 15: those of two stay
 * apart, as do words and hours.
 */
export function typedPhone(text: string): string {
  const digits = mobileDigits(text)
  if (digits?.length === 11) return digits
  const typed = plain(text).replace(/\p{Pd}/gu, '-')
  return /(\d\D*){16}|\p{L}/u.test(typed) ? typed : typed.replace(/ /g, '')
}

/** The name of an account, which may be a phone number. */
export function typedAccount(text: string): string {
  const phone = typedPhone(text)
  return /^1\d{10}$/.test(phone) ? phone : typedText(text)
}

/**
 * A number, NaN where there is none. Many keypads have a comma for the point. One before three digits may as well part
 * thousands: it isn't guessed, unless a point follows.
 */
export function typedNumber(text: string): number {
  const typed = typedCode(text).replace(/。/g, '.')
  const plain = /^\d{1,3}(,\d{3})+\./.test(typed) ? typed.replace(/,/g, '') : typed
  if (/,\d{3}(?!\d)/.test(plain)) return NaN
  const [, number] = /^¥?(-?[\d.]+)\D*$/.exec(plain.replace(',', '.')) ?? []
  return Number(number)
}

/** Whether somebody has typed a number that can be read in two ways or none. */
export const isUnclear = (text: string): boolean => /\d/.test(typedCode(text)) && Number.isNaN(typedNumber(text))

/** What is said of such an amount. */
export const unclearAmount = '金额请只用数字和小数点填写，如1234.50'
