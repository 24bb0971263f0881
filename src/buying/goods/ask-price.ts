import { goodsOf } from '@/buying/kinds'
import { request } from '@/core/request'
import { centsOf, fieldsOf, isFree, isOn, recordOf, type Figure, type Flag } from '@/core/values'
import { showLoading } from '@/platform/feedback'
import { findCombination, readChoice } from './choice'
import type { GoodsPage } from './host'
import type { AttrCombination, GoodsRecord, SaleFigures } from './records'

interface ChoicePrice {
  price?: Figure | null
  num?: Figure | null
  pic?: string | null
  is_member_price?: Flag
  /** Group buying: what it costs alone. */
  single_price?: Figure | null
  miaosha?: SaleFigures | null
}

/** What a price belongs to. */
const choiceOf = ({ attr_group_list, group_checked }: GoodsPage): string => JSON.stringify([readChoice(attr_group_list), group_checked])

/** The figures of goods by their own records, before the first choice was priced. */
const recorded = new WeakMap<GoodsRecord, Partial<GoodsRecord>>()

function ownFigures(goods: GoodsRecord): Partial<GoodsRecord> {
  const { price, num, attr_pic, is_member_price, group_price, single_price, original_price, priced_size } = goods
  const figures = recorded.get(goods)
    ?? { price, num, attr_pic, is_member_price, group_price, single_price, original_price, priced_size }
  recorded.set(goods, figures)
  return figures
}

/** Take down the sign of the question that a page waits for. */
const waiting = new WeakMap<GoodsPage, () => void>()

/**
 * Finds out what the choice costs, as soon as there is one for each group. What was known of an earlier one doesn't stay. Where the shop
 * names no price, the goods' own holds until the checkout.
 */
export function askPrice(page: GoodsPage, /** The one that shows stays until another one comes. */ again = false): void {
  const { kind, goods, attr_group_list, group_checked } = page
  const attr = readChoice(attr_group_list)
  if (again && !(goods && recorded.has(goods))) return
  if (!again) waiting.get(page)?.() // nobody waits for the price of a choice that was given up
  if (!goods || !attr) return
  const { prices, onSale, free, inGroups } = goodsOf(kind)
  const combination = findCombination(attr_group_list, goods.attr)
  if (!prices) return showPoints(page, combination)

  const choice = choiceOf(page)
  const own = ownFigures(goods)
  const listed = prices.unlisted || again ? undefined : combination
  let told: ChoicePrice | undefined = again ? undefined : listed ?? {}
  const answered = again ? undefined : showLoading({ title: '正在加载', mask: true })
  if (answered) waiting.set(page, answered)
  request<ChoicePrice>(page, {
    url: prices.url,
    data: {
      goods_id: onSale ? page.id : goods.id, type: prices.type ?? '', attr_list: attr.map(({ attr_id }) => attr_id),
      group_id: group_checked, group_checked: group_checked ?? 0,
    },
    aside: again,
    success: ({ code, data }) => {
      told = code !== 0 ? listed : {
        ...data, price: data.price || (free ? 0 : (inGroups ? own.group_price : own.price) || 0),
        single_price: data.single_price || own.single_price || 0,
      }
    },
    complete: () => {
      answered?.()
      if (choiceOf(page) !== choice) return
      if (told) showPrice(page, told)
      else if (!again) Object.assign(page.goods!, own)
    },
  })
}

/** What a group's price is compared with. The goods' own figure says nothing of a choice that costs something else alone. */
function comparedWith({ single_price }: ChoicePrice, own: Partial<GoodsRecord>): Figure | undefined {
  const cents = centsOf(single_price)
  return cents > 0 && cents !== centsOf(own.single_price || own.original_price) ? single_price! : own.original_price
}

function showPrice(page: GoodsPage, told: ChoicePrice): void {
  const { free, onSale, inGroups } = goodsOf(page.kind)
  const own = ownFigures(page.goods!)
  const sale = onSale ? recordOf(told.miaosha) : undefined
  const { price, num, pic, is_member_price } = fieldsOf<ChoicePrice>(
    sale ? { ...sale, price: sale.price || told.price, num: sale.miaosha_num } : told)
  page.miaosha_data = sale ?? null
  Object.assign(page.goods!, {
    price: free && isFree(price) ? free : price, num, attr_pic: pic, is_member_price: isOn(is_member_price),
    group_price: price, single_price: told.single_price, priced_size: page.group_checked,
    original_price: inGroups ? comparedWith(told, own) : own.original_price,
  })
}

/** Points goods know the figures of each choice by themselves. */
function showPoints(page: GoodsPage, { integral, price, num, pic }: Partial<AttrCombination> = {}): void {
  Object.assign(page, { attr_integral: integral, attr_price: price, attr_num: num })
  Object.assign(page.goods!, { attr_pic: pic, num })
}
