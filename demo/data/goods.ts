import { picture } from '../answers.ts'
import { cafe } from './cafe.ts'
import { services } from './services.ts'

export interface Category { id: number, name: string, icon: string, children: { id: number, name: string, cover: string }[] }

const category = (id: number, name: string, icon: string, children: [name: string, cover: string][]): Category => ({
  id, name, icon: picture(`menu/${icon}.svg`),
  children: children.map(([name, cover], index) => ({ id: id * 10 + index + 1, name, cover: picture(`goods/${cover}-1.webp`) })),
})

export const categories: Category[] = [
  category(1, '餐厨', 'tableware', [['杯壶', 'cup'], ['碗盘', 'bowl'], ['锅具', 'pan'], ['厨房小物', 'board']]),
  category(2, '家居', 'home', [['灯具', 'lamp'], ['家具', 'stool'], ['摆件花器', 'vase'], ['香薰', 'candle'], ['收纳', 'basket']]),
  category(3, '家纺', 'textile', [['抱枕毯子', 'cushion'], ['毛巾浴巾', 'towel'], ['地垫', 'rug']]),
  category(4, '食品', 'fruit', [['水果', 'orange'], ['茶与咖啡', 'tea'], ['零食', 'chocolate'], ['粮油蛋蜜', 'honey']]),
  category(5, '个护', 'care', [['洗浴', 'soap'], ['护肤彩妆', 'cream'], ['口腔', 'toothbrush']]),
  category(6, '数码', 'digital', [['音响耳机', 'speaker'], ['小家电', 'fan'], ['充电', 'powerbank']]),
  category(7, '文具出行', 'stationery', [['文具', 'notebook'], ['包袋', 'bag'], ['雨具水杯', 'umbrella']]),
]

/** One goods of the shop, as far as every screen needs it. */
export interface Goods {
  id: number
  /** Names its pictures. */
  slug: string
  /** Shows it where it has no pictures of its own. */
  photo?: string
  name: string
  /** A category of the second level. */
  cat_id: number
  price: number
  original_price: number
  sales: number
  num: number
  unit: string
  /** A merchant's goods; 0 is the shop itself. */
  mch_id: number
  /** Its merchant has taken it off the shelf: nobody can buy it now. */
  off?: boolean
  /** A goods of the step shop, which costs what walking earns: the same goods in the mall. */
  in_mall?: number
}

type Row = [
  slug: string, name: string, cat_id: number, price: number, original: number, sales: number, num: number, unit: string, mch?: number,
]
const rows: Row[] = [
  ['cup', '粗陶手冲咖啡杯 240ml', 11, 59, 79, 2380, 120, '只'],
  ['teapot', '日式侧把急须壶 单人泡茶壶', 11, 168, 218, 642, 36, '把'],
  ['glass', '双层隔热玻璃杯 两只装', 11, 69, 89, 3105, 240, '套'],
  ['thermos', '316不锈钢保温杯 480ml', 11, 129, 159, 1860, 88, '只'],
  ['bowl', '釉下彩米饭碗 四只装', 12, 88, 118, 1422, 75, '套'],
  ['plate', '亚光石纹西餐盘 10寸', 12, 46, 58, 985, 160, '只'],
  ['tray', '榉木长方托盘', 12, 96, 128, 431, 52, '个'],
  ['pan', '铸铁平底煎锅 26cm', 13, 269, 329, 756, 40, '口'],
  ['kettle', '细嘴温控电热水壶 0.8L', 13, 299, 369, 1208, 66, '台'],
  ['board', '整木橡木砧板 加厚', 14, 139, 169, 538, 48, '块'],
  ['lamp', '陶瓷底座亚麻罩台灯', 21, 328, 398, 317, 22, '盏'],
  ['pendant', '北欧圆顶餐厅吊灯', 21, 459, 559, 142, 18, '盏'],
  ['stool', '白橡木圆凳 可当边几', 22, 369, 429, 209, 15, '张'],
  ['clock', '静音复古小闹钟', 23, 79, 99, 1530, 110, '个'],
  ['vase', '手工拉坯素烧花瓶', 23, 158, 198, 688, 30, '个'],
  ['planter', '多肉小盆栽 连盆发货', 23, 39, 49, 2260, 95, '盆'],
  ['candle', '大豆蜡香薰蜡烛 雪松与琥珀', 24, 118, 148, 1976, 140, '杯'],
  ['diffuser', '无火藤条香薰 白茶', 24, 149, 189, 834, 70, '瓶'],
  ['basket', '羊毛毡收纳篮 大号', 25, 99, 129, 467, 58, '个'],
  ['cushion', '水洗棉麻抱枕 含芯', 31, 89, 119, 1284, 102, '个'],
  ['blanket', '华夫格纯棉盖毯', 31, 199, 259, 590, 44, '条'],
  ['towel', '长绒棉毛巾三条装', 32, 79, 99, 4120, 300, '套'],
  ['rug', '手工编织羊毛地毯 140×200cm', 33, 899, 1199, 68, 8, '张'],
  ['orange', '赣南脐橙 新鲜现摘 净重5斤', 41, 39.9, 49.9, 12680, 860, '箱', 1],
  ['apple', '洛川红富士苹果 12枚礼盒', 41, 58, 72, 8460, 420, '盒', 1],
  ['lemon', '安岳黄柠檬 薄皮多汁 3斤', 41, 19.9, 26, 5210, 510, '袋', 1],
  ['cherry', '智利车厘子 JJ级 2斤', 41, 128, 168, 3365, 64, '盒', 1],
  ['avocado', '即食牛油果 6枚', 41, 45, 59, 2978, 130, '盒', 1],
  ['tea', '明前春茶 龙井与正山小种 150g罐装', 42, 168, 198, 921, 85, '罐', 2],
  ['coffee', '云南保山日晒咖啡豆 250g', 42, 78, 98, 1637, 115, '袋', 2],
  ['chocolate', '72%海盐黑巧克力', 43, 36, 45, 3388, 230, '盒'],
  ['nuts', '每日混合坚果 30小包', 43, 109, 139, 7025, 310, '箱'],
  ['honey', '秦岭土蜂蜜 500g', 44, 86, 108, 1149, 76, '罐', 1],
  ['egg', '林间散养鲜鸡蛋 30枚', 44, 49.9, 59.9, 6340, 200, '板', 1],
  ['soap', '冷制橄榄手工皂', 51, 35, 45, 2096, 180, '块'],
  ['shampoo', '氨基酸洗发露 500ml', 51, 89, 119, 1755, 125, '瓶'],
  ['cream', '神经酰胺修护面霜 50g', 52, 199, 259, 1320, 60, '瓶'],
  ['perfume', '木质调淡香水 50ml', 52, 399, 499, 276, 25, '瓶'],
  ['lipstick', '丝绒哑光口红 豆沙色', 52, 129, 159, 1893, 90, '支'],
  ['toothbrush', '竹柄软毛牙刷 四支装', 53, 29, 39, 5033, 400, '套'],
  ['speaker', '布艺便携蓝牙音箱', 61, 349, 429, 812, 45, '台', 3],
  ['headphones', '头戴式降噪耳机', 61, 899, 1099, 534, 28, '副'],
  ['earbuds', '真无线蓝牙耳机', 61, 299, 399, 2461, 150, '副', 3],
  ['fan', '静音桌面循环扇', 62, 159, 199, 1042, 82, '台', 3],
  ['powerbank', '自带线充电宝 10000mAh', 63, 119, 149, 3712, 260, '个', 3],
  ['notebook', '布面点阵笔记本 A5', 71, 38, 48, 2847, 220, '本'],
  ['pencils', '原木铅笔 十二支盒装', 71, 26, 32, 1966, 190, '盒'],
  ['bag', '加厚帆布托特包', 72, 98, 128, 1574, 105, '个', 4],
  ['umbrella', '全自动晴雨伞 黑胶防晒', 73, 79, 99, 2693, 170, '把', 4],
  ['bottle', '大容量运动水杯 1L', 73, 49, 65, 3240, 280, '只', 4],
  ['stool', '白橡木家具来图定制 上门量尺', 22, 3600, 4200, 37, 20, '件'],
  ['glass', '手工吹制复古竖纹耐热玻璃杯 家用牛奶早餐杯咖啡杯果汁杯 大肚收口加厚杯壁 可进洗碗机微波炉 四季通用 情侣对杯礼盒装 含杯刷与竹制杯垫', 11, 99, 139, 1288, 96, '盒'],
]

export const goods: Goods[] = rows.map(([slug, name, cat_id, price, original_price, sales, num, unit, mch_id = 0], index) =>
  ({ id: index + 1, slug, name, cat_id, price, original_price, sales, num, unit, mch_id }))

const dishes = cafe.flatMap(({ dishes }) => dishes)

/** A goods by the name of its pictures. */
export const goodsNamed = (slug: string): Goods => [...goods, ...dishes].find(item => item.slug === slug)!

const prices: Record<string, number> = {
  soap: 88, pencils: 66, toothbrush: 72, planter: 96, towel: 168, notebook: 98, chocolate: 86, glass: 158, clock: 176, plate: 108,
  bottle: 118, umbrella: 188, nuts: 238, vase: 328,
}
export const stepGoods: Goods[] = Object.entries(prices).map(([slug, price], index) => {
  const item = goodsNamed(slug)
  return { ...item, id: 401 + index, price, num: Math.ceil(item.num / 4), mch_id: 0, in_mall: item.id }
})

const elsewhere = [...dishes, ...services, ...stepGoods]

/** A goods of the shop, what its café serves, what can be booked, or what can be had for walked steps. */
export const findGoods = (id: string | number | undefined): Goods | undefined =>
  goods.find(item => item.id === Number(id)) ?? elsewhere.find(item => item.id === Number(id))

export const photoOf = ({ slug, photo = `goods/${slug}-1` }: Goods): string => photo
export const cover = (goods: Goods): string => picture(photoOf(goods) + '.webp')

/** What a price comes down to in the flash sale. */
export const flashPrice = (price: number): number => Math.round(price * 0.7)

export const money = (amount: number): string => amount.toFixed(2)
