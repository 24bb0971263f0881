import { numberOf, type Figure } from '@/core/values'

interface Walked {
  /** Today's steps, and those of them that are exchanged. */
  todayStep: number
  useStep: number
  /** What friends add, in tenths of a percent. */
  now_ratio?: Figure
  /** The most that counts on one day; 0 sets no limit. */
  convert_max: number
}

/** How many steps the shopper can still exchange today. */
export function stepsLeft({ todayStep, useStep, now_ratio, convert_max }: Walked): number {
  const counted = Math.floor(todayStep * (1000 + numberOf(now_ratio)) / 1000)
  return Math.max(0, (convert_max > 0 ? Math.min(counted, convert_max) : counted) - useStep)
}

/** What steps turn into, with two decimals at most and never rounded up. Less than a hundredth is nothing. */
export function amountFor(steps: number, ratio: number): string | undefined {
  const amount = steps / ratio
  return amount >= .01 && Number.isFinite(amount) ? /^\d+(\.\d{1,2})?/.exec(String(amount))![0] : undefined
}
