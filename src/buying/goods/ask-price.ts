import { goodsOf } from '@/buying/kinds'
import { request } from '@/core/request'
import { fieldsOf, isFree, isOn, type Figure, type Flag } from '@/core/values'
import { showLoading, showToast } from '@/platform/feedback'
import { findCombination, readChoice } from './choice'
import type { GoodsPage } from './host'
import type { AttrCombination, SaleFigures } from './records'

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

/** Take down the sign of the question that a page waits for. */
const waiting = new WeakMap<GoodsPage, () => void>()

/** Finds out what the choice costs, as soon as there is one for each group. What was known of an earlier one doesn't stay. */
export function askPrice(page: GoodsPage): void {
  const { kind, goods, attr_group_list, group_checked } = page
  const attr = readChoice(attr_group_list)
  waiting.get(page)?.() // nobody waits for the price of a choice that was given up
  if (!goods || !attr) return
  const { prices, onSale } = goodsOf(kind)
  const listed = findCombination(attr_group_list, goods.attr)
  if (!prices) return showPoints(page, listed)

  const choice = choiceOf(page)
  let told: ChoicePrice = prices.unlisted ? {} : listed ?? {}
  const answered = showLoading({ title: '正在加载', mask: true })
  waiting.set(page, answered)
  request<ChoicePrice>(page, {
    url: prices.url,
    data: {
      goods_id: onSale ? page.id : goods.id, type: prices.type ?? '', attr_list: attr.map(({ attr_id }) => attr_id),
      group_id: group_checked, group_checked: group_checked ?? 0,
    },
    success: ({ code, msg, data }) => {
      if (code === 0) told = data
      else if (told.price === undefined) showToast({ title: msg })
    },
    complete: () => {
      answered()
      if (choiceOf(page) === choice) showPrice(page, told)
    },
  })
}

function showPrice(page: GoodsPage, told: ChoicePrice): void {
  const { free, onSale } = goodsOf(page.kind)
  const sale = onSale ? told.miaosha : undefined
  const { price, num, pic, is_member_price } = fieldsOf<ChoicePrice>(sale ? { ...sale, num: sale.miaosha_num } : told)
  page.miaosha_data = sale ?? null
  Object.assign(page.goods!, {
    price: free && isFree(price) ? free : price, num, attr_pic: pic, is_member_price: isOn(is_member_price),
    group_price: price, single_price: told.single_price || undefined, priced_size: page.group_checked,
  })
}

/** Points goods know the figures of each choice by themselves. */
function showPoints(page: GoodsPage, { integral, price, num, pic }: Partial<AttrCombination> = {}): void {
  Object.assign(page, { attr_integral: integral, attr_price: price, attr_num: num })
  Object.assign(page.goods!, { attr_pic: pic, num })
}
