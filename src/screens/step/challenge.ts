import { listOf, type Figure, type List } from '@/core/values'

/** A day on which many walk for a prize pool. */
export interface Challenge {
  id?: Figure
  name?: string
  /** Its day, with "." or "-" in it. */
  open_date?: string
  /** How far one has to walk, and what it costs to take part. */
  step_num?: Figure
  bail_currency?: Figure
  people_num?: Figure
  /** The shopper's entries; without one the shopper doesn't take part. */
  log?: List<unknown>
  /** 1: settled, 2: the steps are handed in, 3: not yet. */
  log_status?: Figure
}

/** A day in one form, whatever stands between its parts: "20260309". Texts of this form sort by their days. */
export const dayKey = (date: string | undefined): string =>
  (String(date ?? '').match(/\d+/g) ?? []).slice(0, 3).map(part => part.padStart(2, '0')).join('')

export function todayKey(): string {
  const now = new Date()
  return dayKey([now.getFullYear(), now.getMonth() + 1, now.getDate()].join('-'))
}

/** Where a challenge stands for the shopper. Only on its day something can be handed in. */
type Phase = 'open' | 'joined' | 'closed' | 'running' | 'submitted'

export function phaseOf({ open_date, log, log_status }: Challenge, today: string): Phase {
  const takesPart = listOf(log).length > 0
  if (dayKey(open_date) !== today) return takesPart ? 'joined' : 'open'
  return !takesPart ? 'closed' : Number(log_status) === 2 ? 'submitted' : 'running'
}

/** What became of the shopper's part in a challenge. Nobody has failed while its day still runs. */
export function resultOf({ open_date, log_status }: Challenge, today: string): string | undefined {
  const day = dayKey(open_date)
  if (!day) return
  if (day > today) return '未开始'
  return { 1: '已结算', 2: '待结算', 3: day === today ? '进行中' : '未达标' }[Number(log_status)]
}
