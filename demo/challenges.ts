import { money } from './data/goods.ts'
import { shoppers, type Shopper } from './shoppers.ts'
import { addCurrency } from './step-purse.ts'
import { dayOf, dayText, momentOf, stepsOn } from './walker.ts'

/** Every day has a challenge, which is known by its day. Whoever walks far enough shares what all have paid. */
export interface Challenge { id: number, name: string, step_num: number, bail: number }

export function challengeOn(day: number): Challenge {
  const weekend = [2, 3].includes(day % 7)
  return { id: day, name: weekend ? '周末远足' : '每日健步', step_num: [6000, 8000, 5000][day % 3]!, bail: weekend ? 5 : 2 }
}

interface Part { shopper: Shopper, day: number, submitted?: number, paid?: true }
const parts: Part[] = []

/** How many take part, and how many have walked far enough so far. */
export const walkers = (day: number): number => 160 + day * 37 % 190 + parts.filter(part => part.day === day).length
export const arrived = (day: number): number => day > dayOf() ? 0
  : Math.floor(walkers(day) * (day < dayOf() ? .6 : .3)) + parts.filter(part => part.day === day && part.submitted).length
export const poolOf = (day: number): number => walkers(day) * challengeOn(day).bail
const rewardOf = (day: number): number => Math.floor(poolOf(day) / arrived(day) * 100) / 100

/** What a shopper takes or took part in, the latest first. Once its day is over, a challenge pays. */
export function partsOf(shopper: Shopper): Part[] {
  const own = parts.filter(part => part.shopper === shopper).sort((one, other) => other.day - one.day)
  for (const part of own) if (part.submitted && !part.paid && part.day < dayOf()) {
    part.paid = true
    addCurrency(shopper, rewardOf(part.day), 2, challengeOn(part.day).name + ' 奖金', momentOf(part.day + 1, 0))
  }
  return own
}
export const partIn = (shopper: Shopper, day: number): Part | undefined => partsOf(shopper).find(part => part.day === day)

export function joinChallenge(shopper: Shopper, day: number, joined?: Date): Part {
  const part = { shopper, day }
  parts.push(part)
  const { name, bail } = challengeOn(day)
  addCurrency(shopper, -bail, 2, name + ' 保证金', joined)
  return part
}

/** 1: settled, 2: handed in, and the day isn't over, 3: nothing handed in. */
export const statusOf = ({ day, submitted }: Part): 1 | 2 | 3 => !submitted ? 3 : day < dayOf() ? 1 : 2

export const partRecord = (part: Part) => {
  const { name, step_num } = challengeOn(part.day)
  const status = statusOf(part)
  return {
    name, step_num, open_date: dayText(part.day), log_status: status,
    user_num: part.submitted ?? (part.day < dayOf() ? stepsOn(part.day) : 0), user_currency: money(status === 1 ? rewardOf(part.day) : 0),
  }
}

const today = dayOf()
for (const ago of [-1, 0, 1, 2, 4, 5, 7, 8, 11, 13, 15, 18, 22, 26]) {
  const day = today - ago
  const part: Part = joinChallenge(shoppers[0]!, day, momentOf(Math.min(day, today) - 1, 20 + ago % 3))
  if (ago > 0 && stepsOn(day) >= challengeOn(day).step_num) part.submitted = stepsOn(day)
}
partsOf(shoppers[0]!)
