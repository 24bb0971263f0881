/*
 * Holds the café's menu as one table and derives two exports from it when it is loaded: the
 * sections with their dishes as goods-like records, and the details of each dish by its slug. The
 * slug joins the two, so it has to be unique across all sections; a second one would replace the
 * details of the first. Ids are handed out by counting, and the number of a section marks its
 * dishes as food.
 */
import { detail, type Detail } from './detail.ts'

/** What the shop's café serves. A dish is a goods that stands in no category of the shop; guests fetch it themselves. */

type Dish = [
  slug: string, photo: string, name: string, price: number, sales: number, num: number, unit: string,
  story: string, facts: string, more?: Partial<Detail>,
]

/**
 * Spread into the groups of several dishes, which then share these arrays: a change made to one in
 * place would show in the others.
 */
const sizes = { 杯型: ['中杯', '大杯+4'] }
const ice = { 温度: ['正常冰', '少冰', '去冰'] }

/**
 * A `soldOut` entry names one option of each group, in the order of the groups and without the
 * "+4" or "+5" at an option's end, as in "大杯 冰 标准".
 */
const sections: Record<string, Dish[]> = {
  咖啡: [
    ['americano', 'goods/cup-1', '现磨美式', 22, 8460, 240, '杯', '中烘的豆子，先有坚果香，凉一点会带出红糖的甜。', '咖啡豆 云南保山，容量 中杯 360ml / 大杯 480ml', {
      groups: { ...sizes, 温度: ['热', '冰'] },
    }],
    ['latte', 'goods/cup-3', '燕麦拿铁', 28, 12680, 240, '杯', '燕麦奶打得绵，喝到最后一口杯底还有香。', '咖啡豆 云南保山，奶 燕麦奶，容量 中杯 360ml / 大杯 480ml', {
      groups: { ...sizes, 温度: ['热', '冰'], 浓度: ['标准', '加一份浓缩+5'] }, soldOut: ['大杯 冰 标准', '大杯 冰 加一份浓缩'],
    }],
    ['dirty', 'goods/glass-1', '脏脏咖啡', 30, 5320, 36, '杯', '冰牛奶在下，热浓缩在上，不要搅，三口喝完。', '容量 200ml，建议 三分钟内喝完'],
    ['filter', 'goods/coffee-2', '单一产地手冲', 36, 1985, 60, '杯', '九十二度的水，两分半钟，现点现冲。', '产区 云南保山，海拔 1500m，容量 280ml', {
      groups: { '处理法 & 风味': ['日晒 #莓果', '水洗 #柑橘', '蜜处理 #蜂蜜'] }, soldOut: ['蜜处理 #蜂蜜'],
    }],
    ['trio', 'goods/cup-2', '三杯分享装', 58, 860, 20, '份', '美式、拿铁、燕麦奶各一杯，配一只纸托，方便带上楼。', '数量 3 杯，容量 每杯 240ml'],
  ],
  茶与果饮: [
    ['lemonade', 'goods/lemon-2', '手打柠檬茶', 22, 9240, 150, '杯', '安岳黄柠檬现切现捶，茶底是当天早上泡的。', '茶底 正山小种，容量 500ml', {
      groups: { ...ice, 甜度: ['标准甜', '少甜', '不另外加糖'] },
    }],
    ['iced-tea', 'goods/glass-2', '冷泡红茶', 24, 3106, 45, '杯', '冷水泡一整夜，没有涩味，只剩花香。', '茶叶 正山小种，容量 330ml，浸泡 12 小时'],
    ['pot', 'goods/teapot-2', '壶装乌龙 两人份', 48, 1422, 18, '壶', '一壶两杯，可以续两次水，坐到傍晚也没人催。', '茶叶 冻顶乌龙，容量 600ml，续水 两次'],
    ['juice', 'goods/orange-3', '鲜榨橙汁', 26, 4018, 60, '杯', '三只赣南脐橙榨一杯，不加水也不加糖。', '原料 赣南脐橙，容量 330ml，保存 当天喝完'],
    ['honey-tea', 'goods/honey-1', '百花蜜热饮', 20, 1280, 80, '杯', '一勺秦岭百花蜜，六十度温水化开，嗓子累的时候来一杯。', '原料 百花蜜，容量 300ml'],
  ],
  早午餐: [
    ['brunch', 'scenes/story-2', '周末早午餐 双人份', 98, 2260, 12, '份', '太阳蛋、烤吐司配橙片，再加两杯美式。周末供应到下午两点。', '分量 2 人，饮品 美式两杯，供应 周六周日 9:00 至 14:00'],
    ['avocado-plate', 'goods/avocado-1', '海盐牛油果', 26, 1733, 24, '份', '一整只刚好熟的牛油果，一撮海盐，几滴柠檬。', '分量 1 只，热量 约 240 千卡'],
    ['eggs', 'goods/egg-2', '溏心蛋 两枚', 12, 3390, 60, '份', '林间散养的鸡蛋，煮六分半钟。', '数量 2 枚，配料 海盐、黑胡椒'],
    ['citrus', 'goods/plate-2', '柑橘水果盘', 32, 940, 15, '盘', '橙子、西柚和柠檬，切好冰过再上桌。', '原料 橙子、西柚、柠檬，分量 约 260g'],
  ],
  甜品小食: [
    ['cherries', 'goods/cherry-1', '一碗车厘子', 38, 1608, 2, '碗', '今天只剩两碗。', '产地 智利，分量 约 250g'],
    ['dark', 'goods/chocolate-2', '海盐黑巧拼盘', 28, 2117, 40, '份', '三种浓度各掰一块，从苦的开始吃。', '可可含量 55% / 72% / 白巧，净重 60g'],
    ['nut-bowl', 'goods/nuts-1', '烘烤坚果小碗', 18, 2871, 70, '碗', '早上烤的，还脆。', '原料 巴旦木、腰果、榛子，分量 80g，过敏提示 含坚果'],
  ],
}

const first = { section: 81, dish: 201 }
/**
 * Runs on across the sections: coffee takes 201 to 205, and tea begins at 206. A dish put in
 * between shifts the id of every dish after it.
 */
let id = first.dish

export const cafe = Object.entries(sections).map(([name, dishes], at) => ({
  id: first.section + at, name,
  dishes: dishes.map(([slug, photo, name, price, sales, num, unit]) => ({
    id: id++, slug, photo, name, cat_id: first.section + at, price, original_price: 0, sales, num, unit, mch_id: 0,
  })),
}))

/**
 * Holds for 80 to 89. Sections count up from 81, so a tenth would get 90 and its dishes would no
 * longer be recognised.
 */
export const isDish = ({ cat_id }: { cat_id: number }): boolean => Math.floor(cat_id / 10) === 8

/** The dishes that most guests order. */
export const favoriteDishes = ['latte', 'lemonade', 'dirty', 'brunch']

/**
 * The gaps skip the six fields from photo to unit, so this pattern must change along with the
 * order of `Dish`.
 */
export const dishDetails: Record<string, Detail> = Object.fromEntries(Object.values(sections).flat()
  .map(([slug, , , , , , , story, facts, more]) => [slug, detail(story, facts, more)]))
