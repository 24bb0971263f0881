/*
 * Holds the shops that sell in the mall and works out what each one sells. Goods point to their
 * merchant through mch_id, and goodsFrom is the one place that follows this link and drops goods
 * taken off the shelf. The sales total, the shelves and the shop rows all go through it, on every
 * call, so a goods that is switched off vanishes from all of them at once.
 */
import { picture } from '../answers.ts'
import type { Shopper } from '../shoppers.ts'
import { findRegion, type Region } from './districts.ts'
import { inMall } from './designed-blocks.ts'
import { cover, goods, money, type Goods } from './goods.ts'

/** Fields of trade that a shop can belong to. */
export const trades = ['生鲜果蔬', '茶与咖啡', '数码家电', '箱包出行', '家居日用', '美妆个护', '文具礼品'].map((name, index) => ({ id: index + 1, name }))

/** Somebody who sells in the mall, and the shop. */
export interface Merchant {
  /**
   * Matches mch_id of the goods. It can't be 0, which marks goods of the shop itself, and
   * shelvesOf builds its category ids from it.
   */
  id: number
  /** The shopper whose shop it is. */
  owner?: number
  name: string
  logo: string
  header_bg: string
  /** One of the trades. */
  trade: number
  /** Who answers for the shop, and how the mall reaches them. */
  realname: string
  tel: string
  wechat_name: string
  service_tel: string
  region: Region
  address: string
  /**
   * Degrees as text, like the longitude; convert them before calculating a distance.
   */
  latitude: string
  longitude: string
  main_content: string
  summary: string
  /** The shop's own categories, with their goods by the names of their pictures. */
  shelves: Record<string, Record<string, string>>
}

/**
 * Has to stand above merchants, which calls it while the module loads. The ! claims that the
 * district exists, so the type checker won't notice a misspelt one.
 */
const shanghai = (district: string): Region => findRegion('上海市', '上海市', district)!
const logo = (name: string): string => picture(`merchants/${name}.svg`)

/**
 * A slug on a shelf shows up only if a goods with that slug carries this merchant's id in mch_id;
 * otherwise it is silently left out. Only the first shop names an owner, so it is the only one
 * here that shopOf can find by a shopper's id.
 */
export const merchants: Merchant[] = [
  {
    id: 1, owner: 3, name: '山野果园', logo: logo('orchard'), header_bg: picture('scenes/fruit.webp'), trade: 1,
    realname: '高远山', tel: '13816620417', wechat_name: 'shanye_guoyuan', service_tel: '021-59240316',
    region: shanghai('青浦区'), address: '朱家角镇课植园路 118 号', latitude: '31.1129', longitude: '121.0518',
    main_content: '当季水果、土蜂蜜、散养鸡蛋，自家果园现摘现发',
    summary: '果园在山里，从爷爷那辈种到现在。\n我们不催熟、不打蜡，果皮上有点风疤，里面都是汁。\n\n每天上午摘果，下午发货；收到有坏果，拍张照片就赔。',
    shelves: {
      当季水果: { 柑橘柠檬: 'orange lemon', 苹果: 'apple', 车厘子: 'cherry', 牛油果: 'avocado' },
      山里特产: { 土蜂蜜: 'honey', 散养鸡蛋: 'egg' },
    },
  },
  {
    id: 2, name: '半日茶咖', logo: logo('tea'), header_bg: picture('scenes/tea-time.webp'), trade: 2,
    realname: '宋知夏', tel: '13701985526', wechat_name: 'banri_tea', service_tel: '021-64371802',
    region: shanghai('徐汇区'), address: '安福路 275 号', latitude: '31.2153', longitude: '121.4432',
    main_content: '明前春茶与云南精品咖啡豆',
    summary: '一杯好茶，半日清闲。\n茶叶每年清明前后进山里挑，咖啡豆下单当天才烘。',
    shelves: { 茶叶: { 明前春茶: 'tea' }, 咖啡: { 咖啡豆: 'coffee' } },
  },
  {
    id: 3, name: '听风数码', logo: logo('sound'), header_bg: picture('scenes/desk.webp'), trade: 3,
    realname: '陆听', tel: '13564478093', wechat_name: 'tingfeng_sound', service_tel: '021-62108855',
    region: shanghai('长宁区'), address: '愚园路 1107 号创邑 2 楼', latitude: '31.2206', longitude: '121.4212',
    main_content: '音响耳机、桌面小家电、充电配件',
    summary: '好声音，不用大声。\n每一款都自己先用满一个月，再摆上货架。两年质保，只换不修。',
    shelves: {
      音响耳机: { 蓝牙音箱: 'speaker', 无线耳机: 'earbuds' },
      桌面电器: { 循环扇: 'fan' }, 充电配件: { 充电宝: 'powerbank' },
    },
  },
  {
    id: 4, name: '远行杂货', logo: logo('travel'), header_bg: logo('travel-wide'), trade: 4,
    realname: '江一帆', tel: '13482237761', wechat_name: 'yuanxing_zahuo', service_tel: '021-65103390',
    region: shanghai('杨浦区'), address: '大学路 248 号', latitude: '31.3061', longitude: '121.5087',
    main_content: '包袋、雨具、水杯，出门要带的都在这里',
    summary: '出门要带的，都在这里。',
    shelves: { 包袋: { 帆布包: 'bag' }, 随身: { 晴雨伞: 'umbrella', 运动水杯: 'bottle' } },
  },
]

/**
 * Accepts the id as text, as it comes from a page's address: "2" finds the second shop. undefined
 * turns into NaN, which equals nothing, so the result is undefined.
 */
export const findMerchant = (id: string | number | undefined): Merchant | undefined => merchants.find(own => own.id === Number(id))

export const shopOf = ({ id }: Pick<Shopper, 'id'>): Merchant | undefined => merchants.find(({ owner }) => owner === id)

/** What a merchant sells. */
export const goodsFrom = ({ id }: Pick<Merchant, 'id'>): Goods[] => goods.filter(({ mch_id, off }) => mch_id === id && !off)

/**
 * Counts only goods still on the shelf, so taking one off lowers the total. Merchant 4 comes to
 * 1574 + 2693 + 3240 = 7507 with all three on sale; a shop without goods gives 0.
 */
export const soldBy = (merchant: Pick<Merchant, 'id'>): number => goodsFrom(merchant).reduce((sum, { sales }) => sum + sales, 0)

/** A shop's own categories in two levels. */
export const shelvesOf = (merchant: Merchant) => Object.entries(merchant.shelves).map(([name, shelves], top) => {
  // Merchant 1 gets 100 and 110 for its two shelves, and the categories inside get 101 to 104 and
  // 111 to 112. The numbers stay unique up to nine categories on a shelf and ten shelves in a
  // shop; a tenth category on the first shelf would be 110, the id of the second shelf.
  const id = merchant.id * 100 + top * 10
  // Slugs are separated by single spaces and compared whole. The goods come in the order of the
  // goods list, not in the order the slugs are written.
  const list = Object.entries(shelves).map(([name, slugs], index) =>
    ({ id: id + index + 1, name, goods: goodsFrom(merchant).filter(({ slug }) => slugs.split(' ').includes(slug)) }))
  // The upper level simply joins the goods of its categories, so a slug named in two of them would
  // appear twice here.
  return { id, name, list, goods: list.flatMap(({ goods }) => goods) }
})

/** A shop in a list of shops. */
export const shopRow = (merchant: Merchant) => ({
  id: merchant.id, name: merchant.name, logo: merchant.logo,
  goods_count: goodsFrom(merchant).length, sell_goods_count: soldBy(merchant),
  goods_list: goodsFrom(merchant).map(item => ({ id: item.id, page_url: inMall(item), cover_pic: cover(item), price: money(item.price) })),
})
