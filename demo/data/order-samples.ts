/*
 * Describes a set of past orders as plain data, in a shorter form than a full Order. Goods are
 * named by slug and time is given as an age, so the samples don't grow old with the calendar.
 * Sample borrows its field types from Order and AfterSale, which makes a change there show up here
 * as a type error. The two addresses are shared by the samples that are delivered, while the
 * others name a shop_id instead.
 */
import type { Address, AfterSale, Order } from '../order-book.ts'

/** What the shopper "lin" has ordered before, the latest first. */
export interface Sample extends Pick<Order, 'state'>, Partial<Pick<Order,
  'kind' | 'mch_id' | 'coupon' | 'integral' | 'express_price' | 'pay_type' | 'address' | 'shop_id' |
  'content' | 'words' | 'refund_asked' | 'commented'
>> {
  /** How long ago. */
  days: number
  /**
   * The slug and the number come first, followed by as many chosen attributes as the goods has.
   * ['cup', 2, ['颜色', '砂岩白'], ['容量', '240ml']] is two cups with two attributes, and ['pencils', 1]
   * has none.
   */
  goods: [slug: string, num: number, ...attr: [group: string, name: string][]][]
  /**
   * The intersection makes type and status compulsory and leaves the other fields of AfterSale
   * optional, so an entry states only what differs from a plain request.
   */
  after_sale?: Pick<AfterSale, 'type' | 'status'> & Partial<AfterSale>
}

/**
 * The part that both addresses have in common, spread into each; they add only their id, district
 * and detail.
 */
const lin = { name: '林小满', mobile: '13800000001', province: '上海市', city: '上海市' }
/**
 * Samples refer to this very object rather than to copies, so changing a field of it would change
 * every order sent there. The same goes for office.
 */
export const home: Address = { id: 1, ...lin, district: '静安区', detail: '愚园路 172 弄 9 号 302 室' }
export const office: Address = { id: 2, ...lin, district: '徐汇区', detail: '漕溪北路 398 号汇智大厦 1806 室' }

/**
 * Two runs stand one after the other, ordinary orders and then those of kind 'flash', each from
 * the latest to the oldest; the list as a whole is not sorted by days. The entries keep some rules
 * that new ones should follow: each has either an address or a shop_id, those in state 0 or -2
 * have no pay_type, and only those in state 3 are commented or have an after_sale. A parcel goes
 * together with is_user_send. Ages can be fractions: 0.02 of a day is about 29 minutes.
 */
export const samples: Sample[] = [
  {
    days: 0.02, state: 0, address: home, express_price: 0, coupon: 20,
    goods: [['cup', 2, ['颜色', '砂岩白'], ['容量', '240ml']], ['coffee', 1, ['烘焙度', '中浅烘']]],
    content: '杯子易碎，麻烦包厚一点，谢谢。',
  },
  {
    days: 0.2, state: 1, shop_id: 1, pay_type: 'BALANCE_PAY',
    goods: [['planter', 1, ['品种', '玉露'], ['花盆', '陶土色']], ['vase', 1, ['釉色', '素白']]],
  },
  { days: 0.6, state: 0, address: office, mch_id: 1, express_price: 8, goods: [['lemon', 1, ['规格', '3斤装']]] },
  {
    days: 1, state: 1, address: home, mch_id: 1, pay_type: 'WECHAT_PAY',
    goods: [['cherry', 1, ['规格', 'JJ级 2斤']]],
    words: '这批车厘子正在路上，到港后第一时间为您发出。',
  },
  {
    days: 2, state: 2, address: home, mch_id: 1, pay_type: 'WECHAT_PAY',
    goods: [['orange', 2, ['规格', '净重5斤'], ['果径', '80-85mm']]],
    words: '脐橙今早刚摘，收到后放阴凉处，先吃软的。',
  },
  {
    days: 3, state: 2, address: office, pay_type: 'WECHAT_PAY', integral: 5,
    goods: [['lamp', 1, ['灯罩', '亚麻米'], ['灯泡', '暖光']]],
  },
  {
    days: 9, state: 3, address: home, pay_type: 'WECHAT_PAY', coupon: 10,
    goods: [['towel', 1, ['颜色', '米白 / 灰 / 墨绿']], ['soap', 3, ['香型', '迷迭香']]],
  },
  { days: 12, state: -2, address: home, goods: [['headphones', 1, ['颜色', '雾黑']]] },
  {
    days: 16, state: 3, address: home, pay_type: 'BALANCE_PAY', commented: true,
    goods: [['blanket', 1, ['颜色', '燕麦色'], ['尺寸', '130×170cm']]],
    after_sale: { type: 1, status: 0, is_agree: 1, desc: '颜色和沙发不太搭，吊牌都在，没有洗过。' },
  },
  {
    days: 21, state: 3, address: office, mch_id: 2, pay_type: 'WECHAT_PAY', commented: true,
    goods: [['tea', 1, ['包装', '150g罐装']]],
  },
  {
    days: 27, state: 3, address: home, pay_type: 'WECHAT_PAY', commented: true,
    goods: [['thermos', 1, ['颜色', '松针绿']]],
    after_sale: {
      type: 2, status: 2, is_agree: 1, is_user_send: 1, desc: '杯盖漏水，想换一只新的。',
      parcel: { express: '圆通速递', express_no: 'YT7412096655031' },
    },
  },
  {
    days: 34, state: 3, shop_id: 2, pay_type: 'WECHAT_PAY', commented: true,
    goods: [['notebook', 4, ['封面', '藏青'], ['内页', '点阵']], ['pencils', 1]],
  },
  {
    days: 45, state: 3, address: home, pay_type: 'WECHAT_PAY', commented: true,
    goods: [['candle', 1, ['香调', '雪松与琥珀']]],
    after_sale: {
      type: 1, status: 1, is_agree: 1, is_user_send: 1, desc: '收到时玻璃杯身裂了一道缝。',
      parcel: { express: '顺丰速运', express_no: 'SF1086244913077' },
    },
  },

  { kind: 'flash', days: 0.01, state: 0, address: home, goods: [['earbuds', 1, ['颜色', '雾紫']]] },
  { kind: 'flash', days: 0.3, state: 1, shop_id: 1, pay_type: 'WECHAT_PAY', goods: [['candle', 1, ['香型', '白茶']]] },
  { kind: 'flash', days: 1, state: 1, address: office, pay_type: 'WECHAT_PAY', goods: [['kettle', 1, ['颜色', '墨黑'], ['插头', '国标']]] },
  {
    kind: 'flash', days: 3, state: 2, address: home, pay_type: 'WECHAT_PAY', express_price: 10,
    goods: [['towel', 1]], content: '周末在家，工作日请放快递柜。',
  },
  { kind: 'flash', days: 8, state: 3, address: office, pay_type: 'WECHAT_PAY', goods: [['umbrella', 1]] },
  {
    kind: 'flash', days: 15, state: 3, address: home, pay_type: 'WECHAT_PAY', commented: true,
    goods: [['cushion', 2, ['颜色', '陶土'], ['尺寸', '45 × 45cm']]],
    after_sale: { type: 1, status: 0, is_agree: 1, desc: '和沙发的颜色不搭，没有拆吊牌。' },
  },
  {
    kind: 'flash', days: 25, state: 3, address: home, pay_type: 'WECHAT_PAY', commented: true, goods: [['bowl', 1]],
    after_sale: { type: 2, status: 3, desc: '用了两周，有一只碗磕掉了一小块。' },
  },
]
