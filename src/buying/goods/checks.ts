import { figureOf, type Figure } from '@/core/values'
import { notice, showToast, warning } from '@/platform/feedback'
import { askFor, chosen } from './choice'
import type { GoodsState } from './host'

/** A step that a tap on a buy button takes before anything is bought. It tells whether the tap ends here. */
export type Step = (page: GoodsState, groupNum: boolean) => boolean

/** The first tap opens the picker, and so does one that buys in another way than the picker shows: it has another price. */
export function open(page: GoodsState, groupNum: boolean): boolean {
  if (page.show_attr_picker && page.groupNum === groupNum) return false
  page.groupNum = groupNum
  page.show_attr_picker = true
  return true
}

/** Looks for one thing that can be wrong with a purchase, and has the words for it. */
type Check = (page: GoodsState) => string | undefined

/** Says the first thing that is wrong. */
const saying = (say: (words: string) => void) => (...checks: Check[]): Step => page => checks.some(check => {
  const words = check(page)
  if (words) say(words)
  return Boolean(words)
})
export const inToast = saying(title => showToast({ title }))
export const inWarning = saying(warning)
export const inModal = saying(notice)

const tooFew = '商品库存不足，请选择其它规格或数量'

export const choice: Check = ({ attr_group_list: groups }) => {
  const open = groups.find(group => !chosen(group))
  if (!open) return
  const names = groups.flatMap(group => chosen(group)?.attr_name ?? []).join(' ')
  if (open.attr_list.every(({ attr_num_0 }) => attr_num_0)) return names + ' 已售完，请选择其它规格'
  return '请选择' + (askFor(groups)?.attr_group_name ?? '规格')
}

export const stock: Check = ({ goods, form }) => form.number > Number(goods?.num ?? Infinity) ? tooFew : undefined

/** Flash sale: it may be over, or leave only some units of the choice. Without any left the server decides. */
export const sale: Check = ({ goods }) => goods?.miaosha ? undefined : '秒杀商品当前时间暂无活动'
export const saleBegun: Check = ({ sale_begins }) => Date.now() < sale_begins ? '活动未开始' : undefined
export const saleStock: Check = ({ miaosha_data, form }) => form.number > (Number(miaosha_data?.rest_num) || Infinity) ? tooFew : undefined

/** Points goods: a choice whose figures nobody knows is left to the server. */
export const points: Check = ({ user_integral, attr_integral }) => wholeOf(user_integral) < wholeOf(attr_integral) ? '积分不足!' : undefined
const wholeOf = (figure: Figure | undefined): number => Math.floor(figureOf(figure) ?? NaN)
export const pointsStock: Check = ({ attr_num }) => Number(attr_num ?? Infinity) <= 0 ? '商品库存不足!' : undefined
