import { askFor, choose, findCombination, markSoldOut, openChoice, readChoice } from '@/buying/goods/choice'
import { readGoods, type AttrGroup, type AttrValue, type GoodsAnswer, type GoodsRecord } from '@/buying/goods/records'
import { groupCheckout } from '@/buying/group/choice'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { navigateTo, shownOrLeft } from '@/core/navigation'
import { request } from '@/core/request'
import { isOff, type Figure } from '@/core/values'
import { showLoading, showToast, warning } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { storage } from '@/platform/storage'
import { countOf, handOff, lineOf, renewed, withPieces, type QuickLine } from './cart'
import { storedCart } from './stored'

/** What a page holds that shows the quick cart. */
export const quickState = () => ({
  carGoods: [] as QuickLine[],
  /** The list of what is in the cart is open. */
  shoppingCartModel: false,
  /** The window in which the shopper chooses the attributes of a goods. */
  choosing: { showModal: false, currentGood: null as GoodsRecord | null, attr_group_list: [] as AttrGroup[] },
})
type QuickState = ReturnType<typeof quickState>
type QuickPage = Page & QuickState
type Methods = typeof quickParts
/** What the parts of the quick cart see of their page. */
export interface QuickHost extends QuickPage, Methods {}

/** The line that the choice stands for, once it is complete. */
export function chosenLine({ currentGood, attr_group_list }: QuickState['choosing']): QuickLine | undefined {
  if (!currentGood || isOff(currentGood.use_attr)) return currentGood ? lineOf(currentGood) : undefined
  const combination = findCombination(attr_group_list, currentGood.attr)
  return combination && lineOf(currentGood, combination)
}

/** What the quick cart and its parts do on their page. */
export const quickParts = {
  /** Takes over the cart as the shopper left it, on whatever page. */
  readItemData(this: QuickPage): void { this.carGoods = storedCart() },

  /** Only what the shopper does is stored: a page that lies below has an older cart. */
  saveItemData(this: QuickPage, carGoods: QuickLine[]): void {
    this.carGoods = carGoods
    storage.set('ITEM', { carGoods })
    if (!carGoods.length) this.shoppingCartModel = false
  },

  /** Brings prices and stocks of the cart in line with goods that have just arrived. */
  renewCart(this: QuickPage, goods: GoodsRecord[]): void { this.carGoods = renewed(this.carGoods, goods) },

  /** Wants so many pieces of a line, be it in the cart or new. */
  setPieces(this: QuickHost, line: QuickLine, num: number): void {
    const stock = Number(line.stock ?? Infinity)
    if (num > stock) warning('商品库存不足')
    this.saveItemData(withPieces(this.carGoods, line, Math.min(num, stock)))
  },

  clearShoppingCart(this: QuickHost): void { this.saveItemData([]) },

  /** Takes the whole cart to the checkout, which empties it with the order: nothing more goes into it on the way. */
  async submitCart(this: QuickPage): Promise<void> {
    if (!this.carGoods.length) return
    const submitted = showLoading({ title: '正在提交', mask: true })
    const url = address('/pages/new-order-submit/new-order-submit', { mch_list: handOff(this.carGoods), quick: 1 })
    await shownOrLeft(navigateTo(this, { url }))
    submitted()
  },

  showDialogBtn(this: QuickHost, id: Figure): void {
    request<GoodsAnswer>(this, {
      url: api.default.goods,
      data: { id },
      loading: { mask: true },
      success: ({ code, msg, data }) => {
        if (code !== 0 || !data.id) return showToast({ title: msg || '商品不存在或已下架' })
        this.openDialog(data)
      },
    })
  },

  /** Opens the window for a goods that has arrived. A combination that is in the cart already is chosen at once. */
  openDialog(this: QuickPage, answer: GoodsAnswer): void {
    const currentGood = readGoods(answer)
    this.carGoods = renewed(this.carGoods, [currentGood])
    const held = currentGood.attr.find(combination => countOf(this.carGoods, lineOf(currentGood, combination)))
    const ids = held?.attr_list.map(({ attr_id }) => Number(attr_id)) ?? []
    const plain = isOff(currentGood.use_attr)
    const attr_group_list = openChoice(answer.attr_group_list, currentGood.attr, plain)
    const values = plain ? [] : attr_group_list.flatMap(({ attr_list }) => attr_list)
    for (const value of values) value.checked = ids.includes(Number(value.attr_id))
    markSoldOut(attr_group_list, currentGood.attr)
    this.choosing = { showModal: true, currentGood, attr_group_list }
  },

  attrClick(this: QuickPage, group: AttrGroup, value: AttrValue): void {
    const { currentGood, attr_group_list } = this.choosing
    if (currentGood && !value.attr_num_0) choose(attr_group_list, group, value, currentGood.attr)
  },

  /** Puts a piece of the choice into the cart. */
  onConfirm(this: QuickHost): void {
    const line = chosenLine(this.choosing)
    if (line) this.setPieces(line, countOf(this.carGoods, line) + 1)
    else warning(askFor(this.choosing.attr_group_list) ? '请选择规格' : '商品库存不足')
  },

  /** Orders a piece of the choice together with friends: in the group whose page led here, or in a new one. */
  onGroup(this: QuickPage): void {
    const { currentGood, attr_group_list } = this.choosing
    const attr = readChoice(attr_group_list)
    if (!currentGood || !attr) {
      askFor(attr_group_list)
      return warning('请选择规格')
    }
    const { oid, group_id = 0 } = this.options
    void navigateTo(this, { url: groupCheckout({
      goods_id: currentGood.id, attr, num: 1, deliver_type: currentGood.type ?? 3,
      ...oid ? { type: 'GROUP_BUY_C', parent_id: oid, group_id } : { type: 'GROUP_BUY', parent_id: 0, group_id: 0 },
    }) })
  },
}
