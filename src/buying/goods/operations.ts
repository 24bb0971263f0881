import { goodsOf, type BuyButton } from '@/buying/kinds'
import { address, type Address } from '@/core/address'
import { api } from '@/core/api'
import { follow } from '@/core/changes'
import { leadOn, navigateTo, openTab, redirectTo } from '@/core/navigation'
import { loadMore } from '@/core/paged-list'
import { ask, request, submit } from '@/core/request'
import { central } from '@/core/store'
import { byPhone } from '@/core/timers'
import { typedNumber } from '@/core/typed'
import { getUser } from '@/core/user'
import { isOff, isSame, sumsOf, type Figure, type List } from '@/core/values'
import { notice, showToast, warning } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type ShareRecord } from '@/platform/page'
import { storage } from '@/platform/storage'
import { askPrice } from './ask-price'
import { choose, openChoice, readChoice, type AttrChoice } from './choice'
import type { GoodsPage, GoodsState } from './host'
import { goodsPages } from './pages'
import { choicePrice, isKnown, viewer } from './prices'
import { readGoods, type AttrGroup, type AttrValue, type CommentCount, type GoodsAnswer, type GoodsComment } from './records'

declare module '@/platform/storage' {
  interface Stored {
    /** What a stranger wanted to put into the cart. The login closes their page, and the one that opens after it goes on from there. */
    CART_WISH: { goods_id: Figure, attr: Pick<AttrChoice, 'attr_id'>[], num: number }
  }
}

/**
 * What the shopper wants to buy, one choice for each group, once this kind of buying has nothing against it.
 * Where a goods can be bought in a group or alone, the tap says which of them it means.
 */
export function checkChoice(page: GoodsPage, groupNum = page.groupNum): AttrChoice[] | undefined {
  if (!page.goods || goodsOf(page.kind).steps.some(ends => ends(page, groupNum))) return
  // Nobody buys at a price that doesn't show. Where it can't be asked for, the checkout tells it.
  if (goodsOf(page.kind).prices && !isKnown(choicePrice(page.goods, page, viewer()))) return void askPrice(page)
  return readChoice(page.attr_group_list)
}

/** Leads to the checkout, above the goods for strangers, who may not want to log in for it. */
export function openCheckout(page: GoodsPage, url: Address): void {
  page.show_attr_picker = false
  void (storage.get('ACCESS_TOKEN') ? leadOn : navigateTo)(page, { url })
}

/** What friends get of a goods. In WeChat it is a card of the operator's mini program, where there is one. */
export function shareRecord({ kind, id, goods }: GoodsState): ShareRecord | undefined {
  if (!goods) return
  const { name = '', cover_pic, pic_list } = goods
  const appId = central.__wechat_mp_config?.g_id
  return {
    path: goodsPages[kind](id), title: name,
    imageUrl: goodsOf(kind).inGroups ? cover_pic : pic_list[0] ?? cover_pic,
    ...appId && { card: { appId, title: '分享给您个宝贝' + name } },
  }
}

const plain = (attr: AttrChoice[]) => attr.map(({ attr_group_id, attr_id }) => ({ attr_group_id, attr_id }))

/** Lays out once more what the shopper chose before the login. It goes into the cart with their next tap. */
function takeUp(page: GoodsPage): void {
  const { kind, goods, attr_group_list: groups, form } = page
  const wish = storage.get('CART_WISH')
  storage.remove('CART_WISH')
  if (!wish || !getUser() || kind !== 'mall' || !goods || !isSame(wish.goods_id, goods.id)) return
  for (const group of groups) {
    const value = group.attr_list.find(({ attr_id }) => wish.attr.some(wanted => isSame(wanted.attr_id, attr_id)))
    if (value && !value.checked) choose(groups, group, value, goods.attr)
  }
  form.number = wish.num
  page.show_attr_picker = true
  askPrice(page)
}

/** Some kinds of buying allow fewer in one order. */
function overLimit({ kind, goods }: GoodsState, number: number): boolean {
  const most = Number(goods && goodsOf(kind).most?.(goods))
  if (!(most > 0 && number > most)) return false
  warning('一单限购' + most)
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
  /** Asks for the page's goods. One that is gone says so and leads home; without an answer the page offers to ask again. */
  async askGoods<Data>(
    this: GoodsPage & { goHome(): void }, url: string, data: Fields, isThere: (data: Data) => unknown,
  ): Promise<Data | undefined> {
    this.failure = ''
    const end = await ask<Data>(this, { url, data })
    if (typeof end === 'string' || end.code > 1) this.failure = '商品没有加载出来'
    else if (end.code === 0 && isThere(end.data)) return end.data
    else {
      this.failure = (end.code && end.msg) || '商品不存在或已下架'
      if (!isSeen(this)) return
      await notice(this.failure)
      this.goHome()
    }
  },

  /** Shows a record that has arrived. */
  showGoods(this: GoodsPage, answer: GoodsAnswer): void {
    const goods = readGoods(answer)
    if (!this.goods) follow(this, ['orders'], () => askPrice(this, true)) // an order leaves less of the choice
    this.goods = goods
    this.attr_group_list = openChoice(answer.attr_group_list, goods.attr, isOff(goods.use_attr))
    const { begin_time, end_time, now_time } = goods.miaosha ?? {}
    this.sale_begins = byPhone(begin_time, now_time)
    this.sale_ends = byPhone(end_time, now_time)
    takeUp(this)
  },

  showAttrPicker(this: GoodsPage): void { this.show_attr_picker = Boolean(this.goods) },
  hideAttrPicker(this: GoodsPage): void { this.show_attr_picker = false },

  storeAttrClick(this: GoodsPage, group: AttrGroup, value: AttrValue): void {
    if (!this.goods || value.attr_num_0) return
    choose(this.attr_group_list, group, value, this.goods.attr)
    askPrice(this)
  },

  numberSub(this: GoodsPage): void { if (this.form.number > 1) this.form.number-- },
  tooMany(): void { void notice('数量超过最大限购数') },
  numberAdd(this: GoodsPage & { tooMany(most: string): void }): void {
    const next = this.form.number + 1
    const most = Number(this.goods?.one_buy_limit)
    if (most > 0 && next > most) this.tooMany(String(most))
    else if (!overLimit(this, next)) this.form.number = next
  },
  numberBlur(this: GoodsPage & { tooMany(most: string): void }, text: string): void {
    const typed = Math.max(1, Math.trunc(typedNumber(text)) || 1)
    const most = Number(this.goods?.one_buy_limit) || Infinity
    if (typed > most) this.tooMany(most + '件')
    const number = Math.min(typed, most)
    if (!overLimit(this, number)) this.form.number = number
  },

  async addCart(this: GoodsPage): Promise<void> {
    const attr = checkChoice(this)
    if (!attr || !this.goods) return
    const data = { goods_id: this.goods.id, attr: plain(attr), num: this.form.number }
    const end = await submit(this, { url: api.cart.add_cart, method: 'POST', changes: ['cart'], once: '购物车', inTurn: () => data })
    if (typeof end === 'object') showToast({ title: end.msg, icon: end.code === 0 ? 'success' : 'none', duration: 1500 })
    if (end !== 'handled') this.show_attr_picker = false
    else if (!getUser()) {
      storage.set('CART_WISH', data)
      if (!this.route) storage.set('LOGIN_WISH', goodsPages.mall(this.goods.id)) // the window over another page has closed for good
    }
  },

  buyNow(this: GoodsPage): void {
    const attr = checkChoice(this)
    if (!attr) return
    const mch_list = [{ mch_id: this.goods?.mch?.id ?? 0, goods_list: [{ goods_id: this.id, num: this.form.number, attr: plain(attr) }] }]
    openCheckout(this, address('/pages/new-order-submit/new-order-submit', { mch_list }))
  },

  favoriteAdd(this: GoodsPage): void { setFavorite(this, api.user.favorite_add, 1) },
  favoriteRemove(this: GoodsPage): void { setFavorite(this, api.user.favorite_remove, 0) },

  goHome(this: GoodsPage): void { openTab(this, goodsOf(this.kind).home, this.goods ? leadOn : redirectTo) },

  openShop(this: GoodsPage): void {
    if (this.goods?.mch) void leadOn(this, { url: address('/mch/shop/shop', { mch_id: this.goods.mch.id }) })
  },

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
        success: ({ code, data }) => {
          const none = { score_all: 0, score_3: 0, score_2: 0, score_1: 0 }
          if (code === 0) this.comment_count = sumsOf<CommentCount>(data.comment_count, none)
        },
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
