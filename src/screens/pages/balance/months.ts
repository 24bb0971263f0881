/** Months as the server writes them: "2019-05". */

export const monthText = (month: string): string => month && month.replace('-', '年') + '月'

export function monthAfter(month: string, months: number): string {
  const [year, number] = month.split('-').map(Number)
  return new Date(Date.UTC(year!, number! - 1 + months)).toISOString().slice(0, 7)
}
