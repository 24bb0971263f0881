import { address } from '@/core/address'
import { api } from '@/core/api'
import { openTab, redirectTo } from '@/core/navigation'
import { loadMore } from '@/core/paged-list'
import { request } from '@/core/request'
import { central } from '@/core/store'
import { getUser } from '@/core/user'
import type { List } from '@/core/values'
import { hideLoading, showLoading, showModal, showToast } from '@/platform/feedback'
import type { ShareRecord } from '@/platform/page'
import { choose, findCombination, openChoice, readChoice, type AttrChoice } from './choice'
import type { GoodsPage, GoodsState } from './host'
import { goodsOf, type BuyButton } from '@/buying/kinds'
import { readGoods, type AttrGroup, type AttrValue, type CommentCount, type Figure, type GoodsAnswer, type GoodsComment, type SaleFigures } from './records'

interface ChoicePrice { price?: Figure, num?: Figure, pic?: string, is_member_price?: boolean, single_price?: Figure, miaosha?: SaleFigures }

/** Asks what the choice costs, as soon as there is one for each group. */
export function askPrice(page: GoodsPage): void {
  const { prices, free } = goodsOf(page.kind)
  const { attr, missing } = readChoice(page.attr_group_list)
  if (!page.goods || !prices || missing !== undefined) return
  const inSale = prices.type === 'ms'
  showLoading({ title: '正在加载', mask: true })
  request<ChoicePrice>(page, {
    url: prices.url,
    data: {
      goods_id: inSale ? page.id : page.goods.id, type: prices.type ?? '', attr_list: attr.map(({ attr_id }) => attr_id),
      group_id: page.group_checked, group_checked: page.group_checked ?? 0,
    },
    complete: hideLoading,
    success: ({ code, data }) => {
      const { goods } = page
      if (code !== 0 || !goods) return
      const sale = inSale ? data.miaosha : undefined
      const { price = goods.price, num = goods.num, pic = '', is_member_price = false } = sale ? { ...sale, num: sale.miaosha_num } : data
      Object.assign(goods, {
        price: free && !(Number(price) > 0) ? free : price, num, attr_pic: pic, is_member_price, single_price: data.single_price || 0, group_price: price,
      })
      if (sale) page.miaosha_data = sale
    },
  })
}

/** Goods that know the price of each combination by themselves. */
function takePrice(page: GoodsPage): void {
  const { goods } = page
  const found = goods && findCombination(page.attr_group_list, goods.attr)
  if (!found) return
  page.attr_integral = Number(found.integral) > 0 ? found.integral : goods.integral
  page.attr_price = Number(found.price) > 0 ? found.price : goods.price
  page.attr_num = found.num
  Object.assign(goods, { attr_pic: found.pic, num: found.num })
}

/**
 * What the shopper wants to buy, one choice for each group. The first time it only opens the picker;
 * then it says what is missing. Nothing comes back until all is well.
 */
export function checkChoice(page: GoodsPage): AttrChoice[] | undefined {
  if (!page.goods) return
  if (!page.show_attr_picker) {
    page.show_attr_picker = true
    return
  }
  const { number } = page.form
  const left = Number(page.miaosha_data?.rest_num)
  const { attr, missing } = readChoice(page.attr_group_list)
  if ((left > 0 && number > left) || number > Number(page.goods.num)) showToast({ title: '商品库存不足，请选择其它规格或数量' })
  else if (missing !== undefined) showToast({ title: '请选择' + missing })
  else return attr
}

/** What friends get of a goods. In WeChat it is a card of the operator's mini program, where there is one. */
export function shareRecord({ goods }: GoodsState, route: Parameters<typeof address>[0], fields: Record<string, unknown>): ShareRecord | undefined {
  if (!goods) return
  const { name = '', cover_pic } = goods
  const appId = central.__wechat_mp_config?.g_id
  return {
    path: address(route, { ...fields, user_id: getUser()?.id }), title: name, imageUrl: cover_pic,
    ...appId && { card: { appId, title: '分享给您个宝贝' + name } },
  }
}

const plain = (attr: AttrChoice[]) => attr.map(({ attr_group_id, attr_id }) => ({ attr_group_id, attr_id }))

function tooMany(): void {
  showModal({ title: '提示', content: '数量超过最大限购数', showCancel: false })
}

/** A flash sale may allow fewer in one order. */
function overSaleLimit({ goods }: GoodsState, number: number): boolean {
  const most = Number(goods?.miaosha?.buy_max)
  if (!(most > 0 && number > most)) return false
  showToast({ title: '一单限购' + most, image: '/static/images/icon-warning.png' })
  return true
}

function setFavorite(page: GoodsPage, url: string, is_favorite: 0 | 1): void {
  if (page.goods) request(page, {
    url, method: 'POST', data: { goods_id: page.goods.id },
    success: ({ code }) => { if (code === 0 && page.goods) page.goods.is_favorite = is_favorite },
  })
}

/** What the goods parts do on their page. A page takes them into its methods and replaces what it does otherwise. */
export const goodsParts = {
  /** Shows a record that has arrived. */
  showGoods(this: GoodsPage, answer: GoodsAnswer): void {
    const goods = readGoods(answer)
    this.goods = goods
    this.attr_group_list = openChoice(answer.attr_group_list ?? [], goods.attr, String(goods.use_attr) === '0')
  },

  showAttrPicker(this: GoodsPage): void { this.show_attr_picker = Boolean(this.goods) },
  hideAttrPicker(this: GoodsPage): void { this.show_attr_picker = false },

  storeAttrClick(this: GoodsPage, group: AttrGroup, value: AttrValue): void {
    if (!this.goods || value.attr_num_0) return
    choose(this.attr_group_list, group, value, this.goods.attr)
    if (goodsOf(this.kind).prices) askPrice(this)
    else takePrice(this)
  },

  numberSub(this: GoodsPage): void { if (this.form.number > 1) this.form.number-- },
  numberAdd(this: GoodsPage): void {
    const next = this.form.number + 1
    const most = Number(this.goods?.one_buy_limit)
    if (most > 0 && next > most) tooMany()
    else if (!overSaleLimit(this, next)) this.form.number = next
  },
  numberBlur(this: GoodsPage, text: string): void {
    const typed = Math.max(1, parseInt(text) || 1)
    const most = Number(this.goods?.one_buy_limit) || Infinity
    if (typed > most) tooMany()
    const number = Math.min(typed, most)
    if (!overSaleLimit(this, number)) this.form.number = number
  },

  addCart(this: GoodsPage): void {
    const attr = checkChoice(this)
    if (!attr || !this.goods) return
    showLoading({ title: '正在提交', mask: true })
    request(this, {
      url: api.cart.add_cart,
      method: 'POST',
      data: { goods_id: this.goods.id, attr: plain(attr), num: this.form.number },
      complete: hideLoading,
      success: ({ code, msg }) => {
        showToast({ title: msg, icon: code === 0 ? 'success' : 'none', duration: 1500 })
        this.show_attr_picker = false
      },
    })
  },

  buyNow(this: GoodsPage): void {
    const attr = checkChoice(this)
    if (!attr) return
    this.show_attr_picker = false
    const mch_list = [{ mch_id: this.goods?.mch?.id ?? 0, goods_list: [{ goods_id: this.id, num: this.form.number, attr: plain(attr) }] }]
    void redirectTo(this, { url: address('/pages/new-order-submit/new-order-submit', { mch_list }) })
  },

  favoriteAdd(this: GoodsPage): void { setFavorite(this, api.user.favorite_add, 1) },
  favoriteRemove(this: GoodsPage): void { setFavorite(this, api.user.favorite_remove, 0) },

  goHome(this: GoodsPage): void { openTab(this, goodsOf(this.kind).home, redirectTo) },

  showShareModal(this: GoodsPage): void { this.share_modal_active = Boolean(this.goods) },

  tabSwitch(this: GoodsPage & { getCommentList(): void }, tab: GoodsState['tab']): void {
    this.tab = tab
    if (tab === 'comment' && !this.comment_list.page) this.getCommentList()
  },

  /** Asks for the next page of the comments. */
  getCommentList(this: GoodsPage): void {
    const { comments } = goodsOf(this.kind)
    if (comments) loadMore<GoodsComment, { list?: List<GoodsComment>, comment_count?: CommentCount }>(this, this.comment_list, {
      request: page => ({
        url: comments,
        data: { goods_id: this.id, page },
        success: ({ code, data }) => { if (code === 0) this.comment_count = data.comment_count ?? {} },
      }),
      items: ({ list }) => list,
    })
  },
}

/** What the parts see of their page. Some buttons call methods that only their kind of page has. */
export type GoodsHost = GoodsPage & typeof goodsParts & Partial<Record<BuyButton['run'], () => void>> & {
  groupCheck?(): void
  attrNumClick?(id: Figure): void
}

/** Takes a quantity that the shopper typed; the field shows what became of it. */
export function takeTyped(page: GoodsHost, event: Event): void {
  const field = event.target as HTMLInputElement
  page.numberBlur(field.value)
  field.value = String(page.form.number)
}
