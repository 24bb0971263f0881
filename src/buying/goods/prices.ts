import { savingOf } from '@/buying/group/choice'
import { goodsOf } from '@/buying/kinds'
import { central } from '@/core/store'
import { figureOf, isOn, isSame, listOf, numberOf, withNarrowSign, withSign, wordsFor, type Figure } from '@/core/values'
import type { GoodsState } from './host'
import type { GoodsRecord } from './records'

/** What the shopper pays: points or the like, money, or both. Otherwise words may say why no price is told. */
export interface Amount { points?: Figure, unit?: string, money?: Figure, words?: Figure }

/** Nobody may know what a choice costs. */
export const isKnown = ({ unit, points, money }: Amount): boolean => ((unit ? points : money) ?? '') !== ''

type Host = Pick<GoodsState, 'kind'>
  & Partial<Pick<GoodsState, 'reduce_price' | 'groupNum' | 'attr_group_num' | 'attr_integral' | 'attr_price'>>

/** Who looks, as far as prices depend on it. */
export interface Viewer { member: boolean, memberPrices: boolean, sales: boolean, stepUnit: string }

export const viewer = (): Viewer => ({
  member: (figureOf(central.__user_info?.level) ?? -1) > -1,
  memberPrices: central.__is_member_price,
  sales: central.__is_sales,
  stepUnit: central.step_currency,
})

interface GoodsPrices {
  amount: Amount
  /** The price is a member's own. */
  member: boolean
  /** A second price: the one before a discount, or what members pay. */
  beside?: { label?: string, text: string, struck?: boolean }
  sold?: string
  /** What buying in a group means. */
  group: string[]
}

const positive = (value: Figure | undefined): value is Figure => numberOf(value) > 0

const paysMemberPrice = ({ min_member_price, mch }: GoodsRecord, { member, memberPrices }: Viewer): boolean =>
  memberPrices && member && positive(min_member_price) && !mch

/** How many people buy together at the price that shows, and what that saves. Another size than the goods' own saves something else. */
function groupWords({ group_num, priced_size, original_price, price }: GoodsRecord, { attr_group_num, reduce_price }: Host): string[] {
  const size = listOf(attr_group_num?.attr_list).find(({ id }) => isSame(id, priced_size))
  const saving = size ? savingOf(original_price, price) : reduce_price
  return [`${size?.group_num ?? group_num ?? '--'}人拼团`, '拼团立省' + (withNarrowSign(saving) || '--')]
}

/** The prices under the pictures. */
export function goodsPrices(goods: GoodsRecord, page: Host, viewer: Viewer): GoodsPrices {
  const { kind } = page
  const { currency, sold, inGroups } = goodsOf(kind)
  const { price, min_price, original_price, min_member_price, mch, integral } = goods
  // Points goods write both prices into one text there.
  const lowest = positive(min_price) && currency !== 'points' ? min_price : price
  const original = positive(original_price) ? { text: withSign(original_price), struck: true } : undefined
  const group = inGroups ? groupWords(goods, page) : []

  if (currency === 'steps') return {
    amount: { points: price, unit: viewer.stepUnit }, member: false, group,
    beside: original && { label: '原价：', text: String(original_price), struck: true },
  }
  if (isOn(goods.is_negotiable)) return { amount: { words: wordsFor(min_price) }, member: false, group }

  const member = paysMemberPrice(goods, viewer)
  const money = member ? min_member_price : lowest
  const missed = positive(min_member_price) && !viewer.member && isOn(goods.is_level ?? 1)
  const beside = missed && mch && numberOf(price) > numberOf(lowest) ? { text: withSign(price) }
    : missed && !mch && viewer.memberPrices ? { label: '会员价', text: withSign(min_member_price) } : original
  return {
    amount: currency === 'points' ? { points: integral, unit: '积分', money: positive(money) ? money : undefined } : { money },
    member: member && isOn(goods.is_level),
    beside,
    sold: sold && viewer.sales ? `${sold}${goods.sales || 0} ${goods.unit ?? ''}`.trim() : undefined,
    group,
  }
}

/** The price of the choice, in the attribute picker. */
export function choicePrice(goods: GoodsRecord, page: Host, viewer: Viewer): Amount & { member: boolean } {
  const { kind, groupNum, attr_integral, attr_price } = page
  const { currency, inGroups, onSale } = goodsOf(kind)
  if (currency === 'points') {
    const money = attr_price ?? goods.price
    return { points: attr_integral ?? goods.integral, unit: '积分', money: positive(money) ? money : undefined, member: false }
  }
  if (currency === 'steps') return { points: goods.price, unit: viewer.stepUnit, member: false }
  const told = goods.is_member_price
  if (inGroups) return groupNum ? { money: goods.group_price, member: told === true } : { money: goods.single_price, member: false }
  // Until the server has told the price of a choice, it is the one on the page.
  if (told === undefined && (onSale || paysMemberPrice(goods, viewer))) {
    const { amount, member } = goodsPrices(goods, page, viewer)
    return { ...amount, member }
  }
  return { money: goods.price, member: told === true }
}
