import { randomUUID } from 'node:crypto'

/** Walks every day, and lends his steps to everybody who looks at the sample shop. */

const day = 24 * 3_600_000

/** Days are counted from 1970 on, by this machine's clock. */
export const dayOf = (date = new Date()): number => Math.floor((date.getTime() - date.getTimezoneOffset() * 60_000) / day)
export const dayText = (number: number, sign = '-'): string => new Date(number * day).toISOString().slice(0, 10).replaceAll('-', sign)
/** A moment of a day. */
export const momentOf = (number: number, hours: number): Date => {
  const moment = new Date(number * day + hours * 3_600_000)
  return new Date(moment.getTime() + moment.getTimezoneOffset() * 60_000)
}

/** A moment as this machine's clock shows it. */
export const timeText = (date: Date): string =>
  new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')

/** On days that are over it's always the same number. Today he takes a step every few seconds. */
export function stepsOn(number: number): number {
  if (number < dayOf()) return 3400 + number * 7919 % 9200
  return 8200 + Math.floor((Date.now() - momentOf(number, 0).getTime()) / 15_000)
}

/** His last month in the form in which the phone hands it over. */
export function sealSteps(): { encryptedData: string, iv: string, code: string } {
  const today = dayOf()
  const days = Array.from({ length: 31 }, (_, at) => today - 30 + at)
  const stepInfoList = days.map(number => ({ timestamp: momentOf(number, 0).getTime() / 1000, step: stepsOn(number) }))
  const [iv, code] = [randomUUID(), randomUUID()]
  return { encryptedData: Buffer.from(JSON.stringify({ stepInfoList })).toString('base64'), iv, code }
}

export const openSteps = (sealed = ''): { stepInfoList: { timestamp: number, step: number }[] } =>
  JSON.parse(Buffer.from(sealed, 'base64').toString())
