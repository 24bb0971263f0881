import type { Figure } from '@/core/values'

/** A month as the server wants it: "2019-05". Some servers write it 201905; where there is none it is empty. */
export function readMonth(month: Figure | null | undefined): string {
  const [, year, number] = /^(\d{4})\D?(\d{1,2})/.exec(String(month)) ?? []
  return year && number ? `${year}-${number.padStart(2, '0')}` : ''
}

export const monthText = (month: string): string => month && month.replace('-', '年') + '月'

export function monthAfter(month: string, months: number): string {
  const [year, number] = month.split('-').map(Number)
  return new Date(Date.UTC(year!, number! - 1 + months)).toISOString().slice(0, 7)
}
