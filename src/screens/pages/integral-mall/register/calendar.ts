/** A day of the calendar; months count from 1. */
export interface Day { year: number, month: number, day: number }

export const dayOf = (date: Date): Day => ({ year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() })

/** Reads "2026/3/9" and "2026/03/09". */
export function readDay(text: string): Day {
  const [year = 0, month = 0, day = 0] = text.split(/[/-]/).map(part => parseInt(part))
  return { year, month, day }
}

export const dayText = ({ year, month, day }: Day): string => [year, month, day].join('/')

export const isSameDay = (one: Day, other: Day): boolean => dayText(one) === dayText(other)

/** The month some months later, or earlier; its day is the first. */
export const monthFrom = ({ year, month }: Day, months: number): Day => dayOf(new Date(year, month - 1 + months, 1))

/**
 * Six weeks of seven places, Sunday first, with the month's days in them; 0 where there is none.
 * The first day never stands in the corner: a month that begins on a Sunday leaves the first week empty.
 */
export function monthGrid({ year, month }: Day): number[] {
  const lead = new Date(year, month - 1, 1).getDay() || 7
  const days = new Date(year, month, 0).getDate()
  return Array.from({ length: 42 }, (_, at) => at < lead || at >= lead + days ? 0 : at - lead + 1)
}
