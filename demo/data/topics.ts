/*
 * Builds the shop's stories from a compact table, along with the short form that lists show.
 * Publishing dates are counted back from the moment the module loads, so the stories look equally
 * fresh whenever the demo starts.
 */
import { picture, time } from '../answers.ts'

/**
 * These numbers tie each row's `type` to an entry of `topicTypes`.
 */
const kitchen = 1, home = 2, drinks = 3, food = 4, gifts = 5

export const topicTypes = [
  { id: kitchen, name: '厨房里' }, { id: home, name: '住得舒服' }, { id: drinks, name: '茶与咖啡' },
  { id: food, name: '好好吃饭' }, { id: gifts, name: '送礼' },
]

/**
 * `reads` is a text because it may be shortened, as in '1.2万', and is shown as it stands. A row
 * without `chosen` ends up as false.
 */
type Row = [text: string, title: string, photo: string, layout: 0 | 1, reads: string, goods: number, type: number, days: number, chosen?: 1]
/**
 * The position gives the id, and the first shopper's favorite topics are kept by id, so a row put
 * in front would change what she has kept.
 */
const rows: Row[] = [
  ['pan', '一只好锅，能陪你煎多少年的蛋', 'story-2', 1, '1.2万', 4, kitchen, 2, 1],
  ['lamp', '小户型的暖光：三盏灯就够了', 'night', 0, '8600', 3, home, 5, 1],
  ['orange', '赣南脐橙怎么挑？果农说看这里', 'fruit', 0, '2.3万', 2, food, 8],
  ['towel', '毛巾多久换一次才算讲究', 'bath', 0, '6420', 1, home, 12],
  ['coffee', '在家手冲咖啡，先买哪一样', 'story-1', 1, '1.8万', 4, drinks, 20, 1],
  ['basket', '换季收纳：把冬天装进一只篮子', 'living', 0, '5310', 3, home, 27],
  ['desk', '一张书桌的四季：从台灯到一杯热茶，把工作的地方过成家', 'desk', 0, '2.1万', 5, home, 33, 1],
  ['tea', '泡茶不用讲究，只要水别太烫', 'story-3', 1, '9870', 4, drinks, 40],
  ['gift', '送一份不让人为难的礼', 'gift', 0, '1.5万', 4, gifts, 47, 1],
  ['breakfast', '离出门还有二十五分钟，做一顿像样的早餐', 'story-6', 1, '3.1万', 3, food, 54, 1],
  ['blanket', '沙发角落的那条毯子', 'story-4', 0, '4760', 3, home, 61],
  ['shower', '洗澡是一天里最短的假期', 'story-5', 1, '7250', 5, home, 68],
]

/** Stories that the shop tells about its goods. */
export const topics = rows.map(([text, title, photo, layout, reads, goods, type, days, chosen], index) => ({
  id: index + 1, text, title, layout, type, reads, chosen: Boolean(chosen), photo: 'scenes/' + photo,
  addtime: time(new Date(Date.now() - days * 86_400_000)).slice(0, 10),
  cover_pic: picture(`scenes/${photo}.webp`), read_count: reads + '人浏览', goods_count: goods + '件宝贝',
}))

/** A topic as lists show it. */
export const topicRow = ({ id, title, layout, cover_pic, read_count, goods_count }: typeof topics[number]) =>
  ({ id, title, layout, cover_pic, read_count, goods_count })
