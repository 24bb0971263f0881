import { categories, cover, goods, money, type Goods } from './goods.ts'

/** The blocks of designed pages, as the operator's tool writes them. */
export interface Block { type?: string, param?: object | null }

/** Seconds as the server breaks them down. */
export function timeList(seconds: number) {
  const d = Math.floor(seconds / 86400)
  const [h, m, s] = [seconds % 86400 / 3600, seconds % 3600 / 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0'))
  const days = d ? d + '天' : ''
  return { d, h, m, s, content: `${days}${h}小时${m}分${s}秒`, content_1: `${days}${h}:${m}:${s}`, content_ms: `${days}${h}:${m}:${s}` }
}

/** A goods with the texts that blocks show, and its page. */
export const designed = (items: Goods[], pageOf: (item: Goods) => string, more: (item: Goods) => object = () => ({})) =>
  items.map(item => ({
    goods_id: item.id, page_url: pageOf(item), pic_url: cover(item), name: item.name, price: money(item.price),
    price_content: '￥' + money(item.price), original_price: money(item.original_price), original_price_content: '原价',
    is_negotiable: 0, ...more(item),
  }))

export const inMall = ({ id }: Goods): string => '/pages/goods/goods?id=' + id
export const ofCategory = (id: number): Goods[] => goods.filter(({ cat_id }) => Math.floor(cat_id / 10) === id)

const looks = { name: 1, price: 1, buy: 1, buy_list: 2, buy_content: '', fill: 1, mark: 0, time: 1, style: 1, list_style: 2, cat_index: 0 }

/** Goods of one kind. */
export const goodsBlock = (type: string, goods_list: object[], settings: object = {}): Block =>
  ({ type, param: { ...looks, ...settings, list: [{ goods_list }] } })

/** The mall's goods by category. */
export const categoryBlock = (settings: object, pick = (items: Goods[]): Goods[] => items): Block => ({
  type: 'goods', param: {
    ...looks, is_cat: 1, ...settings,
    list: categories.slice(0, 6).map(({ id, name }) => ({ name, goods_list: designed(pick(ofCategory(id)), inMall) })),
  },
})

/** The countdowns of a block mirror its goods. */
const countdownsOf = ({ param }: Block) => {
  const { list = [] } = param as { list?: { goods_list: { rest_time?: number }[] }[] }
  return { param: { list: list.map(({ goods_list }) => ({
    goods_list: goods_list.map(({ rest_time }, at) => ({ time_content: '距结束 ', time_list: timeList(rest_time ?? 9000 + at * 5400) })),
  })) } }
}

/** A page made of blocks. */
export const blockDesign = (info: string, template: Block[], times: object = {}) => ({
  status: 'diy', info, template, act_modal_list: [],
  time_all: {
    ...Object.fromEntries(template.flatMap((block, index) =>
      ['miaosha', 'bargain', 'lottery'].includes(block.type ?? '') ? [[`${block.type}_${index}`, countdownsOf(block)]] : [])),
    ...times,
  },
})
