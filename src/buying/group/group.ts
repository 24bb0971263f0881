/*
 * Runs the page of one group, both for group buying and for friends who order together, with
 * `groupPages` holding what differs between the two. `openGroup` settles `oid`, `getInfo` sends it
 * to the server, and `showGroup` copies the answer into the state, so `oid` has to be set first.
 * The same request is repeated when orders change, and once `goods` is held, later answers renew
 * the group but leave the shopper's choice alone. Navigation, sharing and buying then read that
 * state.
 */
import { goodsState } from '@/buying/goods/host'
import { checkChoice, goodsParts } from '@/buying/goods/operations'
import type { AttrGroup, AttrValue, GoodsAnswer } from '@/buying/goods/records'
import { goodsPages } from '@/buying/goods/pages'
import { goodsOf } from '@/buying/kinds'
import { address, readScene, type Address } from '@/core/address'
import { api } from '@/core/api'
import { follow } from '@/core/changes'
import { navigateTo, redirectTo } from '@/core/navigation'
import { request } from '@/core/request'
import { momentOf } from '@/core/timers'
import { typedNumber } from '@/core/typed'
import { getUser } from '@/core/user'
import { bareAmount, isOn, listOf, type Figure, type Flag, type List } from '@/core/values'
import { notice } from '@/platform/feedback'
import type { Page, Query, ShareRecord } from '@/platform/page'
import { groupCheckout, savingOf } from './choice'
import type { GroupGoodsRow } from './goods-row.vue'

/** A group that is open to be joined, with the goods' id and the size that was agreed on. */
interface Invitation { oid?: Figure, group_id?: Figure }

interface GroupPage {
  /**
   * `id` is the name under which the request carries `oid`: a table's goes out as `order_id`.
   */
  info: { url: string, id: 'oid' | 'order_id' }
  poster: string
  route: '/pt/group/details' | '/pages/order-group/details'
  /** Where its goods are bought. */
  goods(id: Figure, invitation?: Invitation): Address
  more(invitation?: Invitation): Address
  leader: string
  rules: [title: string, words: string]
  others: string
}

/** Groups of group buying, and those of friends who order at the café together. */
const groupPages = {
  group: {
    info: { url: api.group.group_info, id: 'oid' }, poster: api.group.order.goods_qrcode, route: '/pt/group/details',
    goods: goodsPages.group, more: () => goodsOf('group').home,
    leader: '团长', rules: ['拼团须知', '.好友参团 .人满配送 .人不满退款'], others: '更多拼团',
  },
  table: {
    info: { url: api.order.group_info, id: 'order_id' }, poster: api.order.group_goods_qrcode, route: '/pages/order-group/details',
    // Spreading an undefined invitation adds nothing, so a complete group leaves just `quick: 1`;
    // an open one adds `oid` and `group_id`.
    goods: (id, invitation) => goodsPages.mall(id, { quick: 1, ...invitation }),
    more: invitation => address('/pages/quick-purchase/index/index', { oid: invitation?.oid }),
    leader: '领队', rules: ['拼单须知', '好友拼单，参与的越多，省的越多。'], others: '更多商品拼单',
  },
} satisfies Record<string, GroupPage>
/**
 * Widens the entry to `GroupPage`, so callers may pass an invitation to either kind; the `more` of
 * `group` ignores it.
 */
export const groupPage = (together: keyof typeof groupPages): GroupPage => groupPages[together]

/**
 * Every field may be absent; `showGroup` supplies the defaults.
 */
interface GroupInfo {
  goods?: GoodsAnswer & { class_group?: Figure }
  groupList?: List<{ avatar_url?: Figure | null }>
  surplus?: Figure
  limit_time_ms?: List<Figure>
  goodsList?: List<GroupGoodsRow>
  groupFail?: Figure
  oid?: Figure
  inGroup?: Flag
  attr_group_list?: GoodsAnswer['attr_group_list']
  groupRuleId?: Figure
}

/** What the page of a group holds. */
export const groupState = (together: keyof typeof groupPages) => ({
  ...goodsState('group'),
  together,
  failed: false,
  /** 0: takes friends, 1: is complete, 2: has run out of time. */
  group_fail: 0,
  in_group: false,
  /** The pictures of its members, the leader first; free places have none. */
  seats: [] as string[],
  surplus: undefined as Figure | undefined,
  ends: 0,
  goods_list: [] as GroupGoodsRow[],
  group_rule_id: 0 as Figure,
  /** What a member of the café's groups saves. */
  group_price: undefined as Figure | undefined,
})
export interface GroupHost extends Page, ReturnType<typeof groupState> {
  showGoods(answer: GoodsAnswer): void
  getInfo(): void
  showGroup(info: GroupInfo, goods: NonNullable<GroupInfo['goods']>): void
  invitation(): Invitation | undefined
  goToGoods(): void
  openAnother(): void
  goToMore(): void
  goArticle(): void
  buyNow(): void
}

/**
 * `goodsParts` is spread first so that methods of the same name below replace its own, as
 * `storeAttrClick` does.
 */
export const group = {
  ...goodsParts,

  openGroup(this: GroupHost, { oid, user_id, scene }: Query): void {
    // A `user_id` marks a shared link, whose `oid` is used as it is. Otherwise the scene's `oid`
    // counts, but only together with a `uid`; failing that, the plain `oid` does.
    const scanned = user_id ? {} : readScene(scene)
    this.oid = (scanned.uid && scanned.oid) || oid
    this.getInfo()
    follow(this, ['orders'], this.getInfo, { onReturn: true }) // friends may have come along, or taken the last place
  },

  getInfo(this: GroupHost): void {
    const { info } = groupPage(this.together)
    this.failed = false
    request<GroupInfo>(this, {
      url: info.url,
      data: { [info.id]: this.oid },
      loading: !this.goods && { title: '正在加载', mask: true },
      // Judged by the goods held, not by this answer: a refresh that fails leaves a page that
      // already shows its group unmarked.
      complete: () => { this.failed = !this.goods },
      success: ({ code, msg, data }) => {
        // An answer without a goods id counts as no group. Only a page that still has no goods
        // then tells the shopper and leaves; others keep what they show.
        if (code === 0 && data.goods?.id) this.showGroup(data, data.goods)
        else if (!this.goods) void notice(msg || '没有找到这个团').then(() => redirectTo(this, { url: '/pt/index/index' }))
      },
    })
  },

  showGroup(this: GroupHost, info: GroupInfo, goods: NonNullable<GroupInfo['goods']>): void {
    const { price, original_price, group_price, class_group } = goods
    if (!this.goods) { // what the shopper has chosen stays, with its price
      // The goods' `price` is handed on as its group price here, while the server's own
      // `group_price` goes into the state separately below.
      this.showGoods({ ...goods, group_price: price, attr_group_list: info.attr_group_list })
      // An original price of 30 and a price of 20 save 10; a price above the original saves 0, and
      // a missing one leaves this undefined.
      this.reduce_price = savingOf(original_price, price)
      this.group_checked = class_group ?? 0
    }
    this.group_price = group_price ?? undefined
    this.group_fail = Number(info.groupFail ?? 0)
    this.in_group = isOn(info.inGroup)
    // 0, "0", null and an empty string all become 0 in `Number`, hence a free place. An undefined
    // picture gives NaN and ends up empty through the fallback.
    this.seats = listOf(info.groupList).map(({ avatar_url }) => Number(avatar_url) === 0 ? '' : String(avatar_url ?? ''))
    this.surplus = info.surplus
    this.ends = momentOf(info.limit_time_ms)
    this.goods_list = listOf(info.goodsList)
    this.group_rule_id = info.groupRuleId ?? 0
    this.oid = info.oid ?? this.oid
    if (this.group_fail || this.in_group) this.show_attr_picker = false // there is nothing to join any more
  },

  /** Whoever isn't a member yet takes the invitation along. */
  invitation(this: GroupHost): Invitation | undefined {
    // `group_checked` is the size taken from the first answer, so group 12 for 3 people gives `{
    // oid: 12, group_id: 3 }`.
    return this.group_fail || this.in_group ? undefined : { oid: this.oid, group_id: this.group_checked }
  },

  goToGoods(this: GroupHost): void {
    if (this.goods) void navigateTo(this, { url: groupPage(this.together).goods(this.goods.id, this.invitation()) })
  },

  /** Opens a group of one's own. */
  openAnother(this: GroupHost): void {
    // No invitation is passed, even while this group is open, so the goods page isn't tied to it.
    if (this.goods) void redirectTo(this, { url: groupPage(this.together).goods(this.goods.id) })
  },

  goToMore(this: GroupHost): void { void redirectTo(this, { url: groupPage(this.together).more(this.invitation()) }) },

  goArticle(this: GroupHost): void {
    const id = this.group_rule_id
    if (Number(id)) void navigateTo(this, { url: address('/pages/article-detail/article-detail', { id }) })
  },

  /** Joins the group; the first tap opens the picker. */
  buyNow(this: GroupHost): void {
    const attr = checkChoice(this)
    const { goods, oid = 0, group_checked = 0 } = this
    if (!attr || !goods) return
    this.show_attr_picker = false
    void redirectTo(this, { url: groupCheckout({
      goods_id: goods.id, attr, num: this.form.number, type: 'GROUP_BUY_C', parent_id: oid,
      deliver_type: goods.type, group_id: group_checked,
    }) })
  },

  /** What is chosen stays so when it is tapped again. */
  storeAttrClick(this: GroupHost, group: AttrGroup, value: AttrValue): void {
    // Called on `goodsParts` directly, because `this.storeAttrClick` would be this very method and
    // recurse.
    if (!value.checked) goodsParts.storeAttrClick.call(this, group, value)
  },

  numberAdd(this: GroupHost): void {
    // Without a limit this is NaN, and NaN > 0 is false, so the number rises freely, as it does
    // with 0. With a limit of 3, a tap at 3 only brings the notice.
    const most = Number(this.goods?.one_buy_limit)
    if (most > 0 && this.form.number >= most) tooMany(String(most))
    else this.form.number++
  },
  numberBlur(this: GroupHost, text: string): void {
    // Fractions are cut, and NaN or 0 becomes 1, as do negative numbers: 2.7 gives 2, -4 gives 1.
    const typed = Math.max(1, Math.trunc(typedNumber(text)) || 1)
    // No limit, or 0, becomes Infinity, which `Math.min` below never picks. With a limit of 5,
    // typing 8 brings the notice and leaves 5.
    const most = Number(this.goods?.one_buy_limit) || Infinity
    if (typed > most) tooMany(most + '件')
    this.form.number = Math.min(typed, most)
  },

  // The path carries the sharer's `user_id`, which makes `openGroup` take the `oid` beside it
  // rather than read a scene.
  shareRecord(this: GroupHost): ShareRecord | undefined {
    const { goods, oid, together, group_fail, in_group } = this
    if (!goods || (group_fail && in_group)) return // a member has nobody to bring into a group that has ended
    return {
      title: `快来${bareAmount(goods.price)}元拼  ${goods.name ?? ''}`, imageUrl: goods.cover_pic,
      path: address(groupPage(together).route, { oid, user_id: getUser()?.id }),
    }
  },
}

const tooMany = (most: string): void => void notice('最多只允许购买' + most)
