import { picture } from '../answers.ts'

/** What a member level gives. */
interface Benefit { pic: string, title: string, content: string }

export interface Level {
  name: string
  /** What a shopper has to spend to rise to it. */
  from: number
  /** What it costs on top of the level below. */
  price: number
  image: string
  buy_prompt: string
  detail: string
  /** In rows. */
  synopsis: Benefit[][]
}

const benefit = (icon: string, title: string, content: string): Benefit => ({ pic: picture(`menu/${icon}.svg`), title, content })

const basic = [
  benefit('member', '会员价', '带有“会员价”标记的商品，直接按会员价结算。'),
  benefit('points', '购物返积分', '每消费 10 元得 1 积分，确认收货后到账，100 积分抵 1 元。'),
  benefit('coupon', '会员券', '每月 1 日可到领券中心领取当月的会员券。'),
  benefit('order-refund', '安心退换', '自营商品 7 天无理由退换，退货运费由我们承担。'),
]
const more = [
  benefit('gift', '生日礼', '生日当月送出 888 积分，可在积分商城换礼物。'),
  benefit('order-unsent', '优先发货', '会员订单优先打包，下午三点前付款当天发出。'),
  benefit('service', '专属客服', '拨打 400-820-6677 后按 1，不用排队。'),
  benefit('new', '新品试用', '每季新品先寄给会员试用，名额在会员群里公布。'),
]

const level = (id: string, name: string, from: number, price: number, buy_prompt: string, detail: string, benefits: Benefit[][]): Level =>
  ({ name, from, price, image: picture(`levels/${id}.svg`), buy_prompt, detail, synopsis: benefits })

/** The shop's member levels; a shopper's level is a place in this list. */
export const levels: Level[] = [
  level('silver', '银卡会员', 200, 9.9, '会员价、购物返积分、每月会员券、安心退换。', '您是银卡会员，购物享会员价，消费返积分。', [basic]),
  level('gold', '金卡会员', 800, 29.9, '银卡全部权益，另加生日礼和优先发货。', '您是金卡会员，除会员价和积分外，还有生日礼与优先发货。', [basic, more.slice(0, 2)]),
  level('platinum', '铂金会员', 2000, 68, '金卡全部权益，另加专属客服：一通电话，不用排队。', '您是铂金会员，专属客服随时等您来电。', [basic, more.slice(0, 3)]),
  level(
    'black', '黑金会员', 6000, 128.5,
    '铂金全部权益，另加新品试用：每季新品先寄到您家，用得好再买。', '您是黑金会员，享受小店的全部权益。谢谢您一路相伴。', [basic, more],
  ),
]

/** The level that a shopper reaches by spending; -1 is none. */
export const levelFor = (spent: number): number => levels.filter(({ from }) => spent >= from).length - 1

export const levelName = (level: number): string => levels[level]?.name ?? ''
