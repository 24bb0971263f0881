import { goodsDetails } from './goods-details.ts'
import { categories, goods, type Goods } from './goods.ts'

/** A category of the second level, which may also gather goods that belong to others. */
interface Shelf { id: number, name: string, /** The goods in its picture. */ slug: string, goods: Goods[] }

/** What each top category gathers beside its own shelves. The first goods is the one in the picture. */
const gathered: Record<number, Record<string, string>> = {
  1: { 茶具: 'teapot tray tea cup', 咖啡器具: 'kettle cup coffee', 玻璃器皿: 'glass', 保温水杯: 'thermos bottle', 西餐餐具: 'plate tray pan' },
  2: { 餐厅吊灯: 'pendant lamp', 绿植: 'planter vase', 钟表: 'clock', 无火香薰: 'diffuser candle' },
  3: { 盖毯: 'blanket cushion', 脏衣收纳: 'basket towel', 浴室搭配: 'soap towel shampoo' },
  4: { 苹果梨: 'apple', 车厘子: 'cherry', 咖啡豆: 'coffee', 坚果: 'nuts chocolate', 鲜蛋: 'egg' },
  5: { 洗发护发: 'shampoo', 香水: 'perfume diffuser', 口红: 'lipstick' },
  6: { 头戴耳机: 'headphones', 无线耳机: 'earbuds', 电热水壶: 'kettle' },
  7: { 铅笔: 'pencils', 运动水杯: 'bottle thermos', 随行好物: 'earbuds powerbank umbrella' },
}

const pictured = (cover: string): string => /(\w+)-1\.webp$/.exec(cover)![1]!

export const catalogue = categories.map(({ id, name, icon, children }) => ({
  id, name, icon,
  shelves: [
    ...children.map(({ id, name, cover }): Shelf => ({ id, name, slug: pictured(cover), goods: goods.filter(item => item.cat_id === id) })),
    ...Object.entries(gathered[id] ?? {}).map(([name, slugs], index): Shelf => {
      const names = slugs.split(' ')
      return { id: id * 10 + children.length + index + 1, name, slug: names[0]!, goods: goods.filter(({ slug }) => names.includes(slug)) }
    }),
  ],
}))

/** A category with a thousand goods, as a big shop has them; it stands in no menu. */
const bigCategory = 999
const many = Array.from({ length: 1000 }, (_, index) => goods[index % goods.length]!)

/** The goods of a category of either level that can be bought; all without one. */
export const goodsOf = (cat_id: string | undefined): Goods[] => shelf(cat_id).filter(({ off }) => !off)

function shelf(cat_id: string | undefined): Goods[] {
  if (!cat_id) return goods
  if (Number(cat_id) === bigCategory) return many
  if (catalogue.some(({ id }) => id === Number(cat_id))) return goods.filter(item => Math.floor(item.cat_id / 10) === Number(cat_id))
  return catalogue.flatMap(({ shelves }) => shelves).find(({ id }) => id === Number(cat_id))?.goods ?? []
}

/** Goods that carry a word in their names, and those of a category that is called so. */
export function findByWord(keyword: string): Goods[] {
  const word = keyword.trim().toLowerCase()
  const named = goods.filter(({ name }) => name.toLowerCase().includes(word))
  const shelves = catalogue.flatMap(({ name, shelves }) => shelves.filter(shelf => [name, shelf.name].includes(word)))
  return [...new Set([...named, ...shelves.flatMap(shelf => shelf.goods)])].filter(({ off }) => !off)
}

/** The price in a list; some goods have theirs told on request. */
export function priceOf(item: Goods) {
  const { min_price, is_negotiable } = goodsDetails(item)
  return { price: min_price, is_negotiable }
}
