/*
 * Holds the bookable services by section and derives from one table the sections, a flat list,
 * lookups by id or slug, and the details. Ids are handed out while the module loads, in the order
 * of the table, so moving or inserting a row changes the ids after it. Each section has one form
 * that its services share; it is a function of today, because a suggested date has to be worked
 * out when the form is asked for. Slugs get the prefix `service-` in the list and in the details
 * alike, which is what ties the two together.
 */
import { detail, type Detail } from './detail.ts'

/** What can be booked: courses, tables, repairs and visits. A service is a goods that stands in no category of the shop. */

type Question = { type: string, name: string, tip?: string, default?: string | { name: string, selected: number }[] }

/** What the shop wants to know beforehand. */
type Form = (today: Date) => Question[]

/**
 * The columns go by position, and the code below picks them by counting. `shops` is a
 * comma-separated list of store ids, such as '1,4', which refer to the order of the rows in
 * `shops.ts`.
 */
type Row = [
  slug: string, photo: string, name: string, price: number, original: number, sales: number, num: number, unit: string,
  shops: string, story: string, facts: string, more?: Partial<Detail>,
]

/**
 * Nothing is chosen beforehand: every option starts with `selected` 0.
 */
const options = (...names: string[]) => names.map(name => ({ name, selected: 0 }))
const text = (name: string, tip = '') => ({ type: 'text', name, tip, default: '' })
/**
 * These two question objects are shared by all the forms, so changing one in place would show up
 * everywhere.
 */
const contact = [text('联系人', '怎么称呼您'), text('手机号', '有变动时联系您')]
/** Nobody comes before tomorrow. */
const date = (name: string, today: Date) =>
  ({ type: 'date', name, default: new Date(today.getTime() + 32 * 3_600_000).toISOString().slice(0, 10) })

/**
 * The order of the sections sets their ids, and that of the rows sets the services' ids. New
 * entries at the very end leave the existing ids as they are.
 */
const sections: Record<string, { form: Form, rows: Row[] }> = {
  课程: {
    // The suggested date is 32 hours ahead: 24 for tomorrow and 8 for China's offset from UTC, as
    // `toISOString` writes UTC. At 17:00 UTC on the 1st it is already the 2nd in China, and 32
    // hours on gives the 3rd.
    form: today => [
      date('上课日期', today), ...contact,
      { type: 'radio', name: '有没有基础', default: options('第一次', '试过几次', '常在家做') },
      { type: 'checkbox', name: '需要准备', default: options('围裙', '儿童座椅', '素食茶点') },
      { type: 'uploadImg', name: '想做的样子', tip: '有喜欢的图片可以带上' },
      { type: 'textarea', name: '想对老师说', tip: '过敏、左撇子、想早点走，都可以告诉我们' },
    ],
    rows: [
      ['brewing', 'scenes/story-1', '手冲咖啡入门课 90 分钟 含三款豆子', 128, 168, 1286, 24, '人', '1,4',
        '一台磨豆机，一把细嘴壶，三款豆子。课上每人冲三杯，喝得出差别才算学会。', '时长 90 分钟，人数 每班 6 人，包含 三款豆子各 30g，适合 零基础',
        {
          groups: { 场次: ['上午 10:30', '下午 14:00', '晚上 19:00+20'], 人数: ['一人', '两人同行+100'] }, soldOut: ['晚上 19:00 两人同行'],
          photos: ['goods/cup-3', 'goods/kettle-3'], forMembers: 0.9,
        }],
      ['pottery', 'goods/vase-2', '拉坯体验课 做一件自己的陶器', 198, 238, 842, 12, '人', '1',
        '坐到转盘前，手一沾泥就停不下来。老师会扶着您的手，把第一只立起来。', '时长 2 小时，包含 泥料、上釉、烧制，取件 约 20 天，可寄到家',
        { groups: { 器型: ['杯子', '花瓶+30', '碗'], 釉色: ['燕麦白', '雾蓝', '陶土'] }, photos: ['goods/cup-1', 'goods/bowl-3'] }],
      ['flowers', 'goods/vase-3', '周末插花课 带一瓶回家', 168, 198, 563, 10, '人', '1,3',
        '当季的枝叶不用多，三五枝就有样子。剪口怎么斜，瓶口怎么靠，一节课就够。', '时长 75 分钟，包含 花材与花瓶一只，时间 周日下午', { photos: ['goods/vase-1'] }],
      ['candles', 'video/candle', '香薰蜡烛手作 自己调一味香', 158, 188, 917, 16, '人', '3,7',
        '十二支香精轮着闻一遍，记下最想留住的三种，剩下的交给比例。', '时长 80 分钟，包含 成品一杯，燃烧 约 40 小时',
        { groups: { 人数: ['一人', '亲子两人+80'] }, photos: ['goods/candle-2'] }],
    ],
  },
  订座: {
    form: today => [
      date('到店日期', today), { type: 'time', name: '到店时间', default: '10:00' }, ...contact,
      { type: 'radio', name: '想坐哪里', default: options('靠窗', '吧台', '安静的角落') },
      { type: 'textarea', name: '备注', tip: '生日、忌口、带宠物，请提前说一声' },
    ],
    rows: [
      ['tea', 'scenes/story-3', '周末茶席体验 两人同行', 168, 218, 1035, 8, '席', '4',
        '茶师泡三道茶，从清的喝到浓的。中间不说话也不会尴尬。', '时长 90 分钟，人数 2 人，包含 三道茶与茶点',
        { groups: { 茶单: ['绿茶三道', '乌龙三道+30', '老白茶三道+60'] }, soldOut: ['老白茶三道'], photos: ['scenes/tea-time', 'goods/teapot-2'] }],
      ['window', 'scenes/tea-time', '茶室靠窗位 免费预留', 0, 0, 2410, 6, '桌', '4,7',
        '窗外是梧桐，下午三点的光最好。为您留十五分钟，晚到请打个电话。', '预留 15 分钟，人数 2 至 4 人，消费 到店点单'],
      ['brunch', 'scenes/story-2', '早午餐订位 送一杯美式', 9.9, 22, 1774, 20, '桌', '1,5',
        '周末不用再排队。到店把核销码给店员看，美式先上。', '供应 周六周日 9:00 至 14:00，包含 现磨美式一杯', { groups: { 人数: ['两人桌', '四人桌'] } }],
    ],
  },
  养护维修: {
    // Only the first date gets a default. The date of purchase lies in the past, so tomorrow would
    // make no sense there.
    form: today => [
      date('送修日期', today), ...contact,
      { type: 'uploadImg', name: '物件照片', tip: '拍一下有问题的地方' },
      { type: 'date', name: '购买日期' },
      { type: 'textarea', name: '哪里不好', tip: '什么时候开始的，怎么用的' },
      { type: 'radio', name: '怎么取回', default: options('到店取', '寄回家') },
    ],
    rows: [
      ['pan-care', 'goods/pan-2', '铸铁锅除锈开锅', 39, 59, 688, 30, '口', '1,2,5',
        '生锈了不用扔。喷砂、烘干、抹三遍油，第二天拿回去又是一口不粘的锅。', '耗时 1 天，适用 任何品牌的铸铁锅'],
      ['board-care', 'goods/board-2', '木砧板打磨上油', 29, 39, 452, 40, '块', '1,2,5,6',
        '刀痕磨平，发黑的地方也能救回来一大半。', '耗时 半天，用油 食品级木蜡油', { groups: { 尺寸: ['40cm 以内', '40cm 以上+10'] } }],
      ['lamp-care', 'goods/lamp-2', '台灯吊灯检修换线', 59, 79, 233, 20, '盏', '3',
        '接触不好、闪、开关松，都能修。修不好不收钱。', '耗时 2 小时，包含 检测、换线、换灯头'],
      ['sound-care', 'goods/headphones-2', '耳机音箱免费检测', 0, 49, 371, 15, '件', '5,6',
        '一边没声音、充不进电，先来测一测，再决定修还是换。', '耗时 30 分钟，适用 本店购买的产品'],
    ],
  },
  上门咨询: {
    form: today => [
      date('上门日期', today), { type: 'time', name: '几点方便', default: '09:30' }, ...contact,
      text('地址', '小区、楼号、门牌'),
      { type: 'uploadImg', name: '户型图', tip: '手画的也可以' },
      { type: 'checkbox', name: '想看哪里', default: options('客厅', '卧室', '餐厅', '书房', '阳台') },
    ],
    rows: [
      ['interior', 'scenes/shop-3', '新居软装一对一咨询', 0, 299, 196, 9, '次', '3,1',
        '带着尺子和色卡来，先听您怎么过日子，再说灯放哪里、地毯多大。', '时长 60 分钟，范围 上海外环以内，之后 三天内给出搭配单', { photos: ['scenes/living'] }],
      ['rug-care', 'goods/rug-2', '羊毛地毯上门清洗', 260, 320, 148, 12, '张', '3,6',
        '吸尘、除螨、局部去渍，两小时就能踩上去。', '时长 约 2 小时，包含 2 平方米内地毯一张', { groups: { 面积: ['2㎡ 以内', '2㎡ 至 4㎡+120'] } }],
      ['stool-care', 'goods/stool-3', '木家具翻新 上门打磨上蜡', 180, 220, 97, 10, '件', '3',
        '磕碰补平，颜色找齐，留下的只有年头。', '时长 约 3 小时，适用 实木家具'],
    ],
  },
}

const first = { section: 91, service: 301 }
/**
 * One counter runs through all the sections, so a service's id is unique across them: the four
 * courses take 301 to 304 and the first table gets 305.
 */
let id = first.service

/**
 * Relies on the shop's own categories staying below 91, because the section's id doubles as the
 * `cat_id` of its services.
 */
export const isService = ({ cat_id }: { cat_id: number }): boolean => cat_id >= first.section

/**
 * The position of a section is added to 91, which makes the second one 92. The shops keep the
 * order in which they are written, so '3,1' becomes [3, 1].
 */
export const serviceSections = Object.entries(sections).map(([name, { form, rows }], at) => ({
  id: first.section + at, name,
  services: rows.map(([slug, photo, name, price, original_price, sales, num, unit, shops]) => ({
    id: id++, slug: 'service-' + slug, photo, name, cat_id: first.section + at, price, original_price, sales, num, unit, mch_id: 0,
    form, /** Where it takes place, as the stores' ids. */ shops: shops.split(',').map(Number),
  })),
}))

export const services = serviceSections.flatMap(({ services }) => services)
/**
 * Ids from a request may be text. A missing one becomes NaN, which equals nothing, so the result
 * is undefined.
 */
export const findService = (id: string | number | undefined) => services.find(service => service.id === Number(id))
/**
 * Takes the slug without its prefix, and the slug has to exist: the `!` only quiets the type
 * checker.
 */
export const serviceNamed = (slug: string) => services.find(service => service.slug === 'service-' + slug)!

/**
 * The gaps skip the eight columns between slug and story, so a new column in `Row` has to be
 * counted here, too. Slugs must be unique across sections, as a later one would replace the
 * details of an earlier one.
 */
export const serviceDetails: Record<string, Detail> = Object.fromEntries(Object.values(sections).flatMap(({ rows }) => rows)
  .map(([slug, , , , , , , , , story, facts, more]) => ['service-' + slug, detail(story, facts, more)]))
