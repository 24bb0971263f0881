/*
 * Builds the list of comments under a goods from two sources: what shoppers have added since the
 * process started, and prepared sentences chosen by category and slug. The prepared ones are
 * computed anew on each call from the goods' id and sales, without randomness, so a goods keeps
 * the same sentences, names and portraits while its sales stay the same. Only the added comments
 * are state; they live in an array in memory that addComment fills and commentsOn reads, and they
 * are gone after a restart.
 */
import { picture, time } from '../answers.ts'
import { isDish } from './cafe.ts'
import { cover, type Goods } from './goods.ts'
import { isService } from './services.ts'

/** 3: good, 2: medium, 1: bad. */
type Score = 1 | 2 | 3
/**
 * Only the content is required. commentsOn fills in the rest: a score of 3, no pictures and an
 * empty reply.
 */
interface Words {
  /**
   * Slugs in the list below are separated by single spaces and compared whole, so "tea" doesn't
   * match "teapot".
   */
  content: string
  /** The goods that the words fit, where those aren't all of the category. */
  on?: string
  score?: Score
  /**
   * How many pictures to show: the first is the goods' cover, a second one is a scene.
   */
  pictures?: number
  reply?: string
}

/**
 * The length matters to commentsOn, which walks this list in steps of 7. With 18 names, which
 * share no factor with 7, a name comes back only after 18 comments; a length divisible by 7 would
 * repeat names much sooner.
 */
const buyers = [
  '阿澄', '小鹿不迷路', '三月的雨', '王**', 'Momo', '老陈家的猫', '一颗薄荷糖', '周周周', '晚风', '木木同学',
  '南方有乔木', 'k***8', '陈皮糖', '想去看海', '豆包', '半糖', '山川', '赵赵',
]

/** Words about goods of one kind, by category of the first level. */
const words: Record<number, Words[]> = {
  1: [
    { content: '比照片还好看，颜色很温柔，拿在手里有分量。包装里三层外三层，一点没磕。', on: 'cup teapot glass thermos bowl plate tray', pictures: 2 },
    { content: '买来送闺蜜的，她当天就用上了，还问我要链接。', pictures: 1 },
    { content: '用了一个月来评价，洗碗机洗过很多次没有掉色。', on: 'cup glass bowl plate' },
    { content: '东西没问题，就是比想象中小一点，下单前看清楚尺寸。', score: 2, reply: '谢谢您的提醒，我们已经把实物对比图加到详情里了。' },
    { content: '第二次回购了，家里的碗碟慢慢都换成这家的。', on: 'cup teapot glass bowl plate tray' },
    { content: '收到时边上有个小缺口，客服看了照片马上补寄，没让我退回去。', on: 'cup teapot glass bowl plate', reply: '给您添麻烦了，新的一件已经加固包装，有问题随时找我们。' },
    { content: '天天都在用，越用越顺手，厨房里少不了它。', on: 'pan kettle board tray thermos' },
  ],
  2: [
    { content: '客厅一下子有了样子，朋友来家里都说好看。', pictures: 2 },
    { content: '做工细，摸不到毛刺，没有味道。安装十分钟搞定。', on: 'lamp pendant stool' },
    { content: '实物颜色偏暖一点，跟我家木地板很搭。', on: 'lamp pendant stool vase basket', pictures: 1 },
    { content: '快递送得慢了两天，东西本身满意。', score: 2, reply: '那几天上海暴雨，让您久等了。' },
    { content: '犹豫了半个月才买，早该下手的。' },
  ],
  3: [
    { content: '很软，过水之后更舒服，没有浮毛。', on: 'cushion blanket towel', pictures: 1 },
    { content: '孩子抱着不撒手，又给他爷爷奶奶买了一份。', on: 'cushion blanket' },
    { content: '颜色耐脏，机洗以后没有变形。', on: 'cushion blanket towel' },
    { content: '厚度适中，夏天空调房刚好，冬天就薄了点。', on: 'blanket', score: 2 },
  ],
  4: [
    { content: '很新鲜，一个坏的都没有，家里老人说比超市的甜。', on: 'orange apple cherry avocado', pictures: 2 },
    { content: '昨天下午下的单，今天上午就到了，冰袋还是冰的。', on: 'cherry avocado' },
    { content: '味道好，就是个头大小不太均匀。', on: 'orange apple lemon', score: 2, reply: '果子是按重量装的，大小会有一点差别，谢谢您的理解。' },
    { content: '有两个压坏了，拍了照片，十分钟就退了钱。态度没得说。', on: 'orange apple lemon avocado egg' },
    { content: '办公室分着吃，一会儿就没了，已经有同事跟着买。', on: 'orange apple cherry chocolate nuts', pictures: 1 },
    { content: '回购第四次，品质一直稳。' },
    { content: '一打开满屋子香，分了一半给爸妈，他们也说好。', on: 'tea coffee honey chocolate', pictures: 1 },
  ],
  5: [
    { content: '味道很淡，不刺鼻，敏感皮用了没事。', on: 'soap shampoo cream' },
    { content: '用了两周，皮肤状态稳定了不少。瓶子也好看。', on: 'cream', pictures: 1 },
    { content: '东西不错，泵头有点紧，要用力按。', on: 'shampoo', score: 2, reply: '第一次使用请先逆时针转开，还是紧的话我们给您换一个。' },
    { content: '给妈妈买的，她说比之前用的那款舒服。' },
    { content: '颜色和味道都耐看耐闻，同事追着问牌子。', on: 'perfume lipstick', pictures: 1 },
  ],
  6: [
    { content: '连接很快，声音比同价位的干净。上下班路上全靠它。', on: 'speaker headphones earbuds' },
    { content: '外观没得挑，桌面上一点不突兀。', pictures: 1 },
    { content: '续航跟写的一样，出差三天没充电。', on: 'speaker headphones earbuds' },
    { content: '说明书字太小了，功能摸索了一会儿才明白。', score: 2, reply: '详情页最下面有视频教程，也可以随时问客服。' },
    { content: '用了一周右边没声音了，联系客服直接换新，希望这只能用久一点。', on: 'headphones earbuds', score: 1, reply: '非常抱歉，换新的那只延长保修一年，已经为您登记。' },
    { content: '放在床头，夜里开着也不吵。', on: 'fan' },
  ],
  7: [
    { content: '纸很厚，钢笔写不透，已经写完一本来买第二本。', on: 'notebook', pictures: 1 },
    { content: '结实，天天背着上班，三个月了没有开线。', on: 'bag' },
    { content: '颜色比图片深一些，也好看。', score: 2 },
    { content: '细节用心，盒子都舍不得扔。', on: 'notebook pencils' },
    { content: '放在包里天天带着，比想象中轻。', on: 'umbrella bottle', pictures: 1 },
  ],
  8: [
    { content: '每天上班路上带一杯，店员已经记得我不要吸管了。' },
    { content: '豆子香，奶不抢味，比楼下连锁的好喝。', on: 'americano latte dirty filter trio', pictures: 1 },
    { content: '提前十分钟下单，到店就能拿，不用排队。' },
    { content: '柠檬给得很足，少甜刚刚好。', on: 'lemonade iced-tea', pictures: 1 },
    { content: '周末带爸妈来吃，蛋是流心的，他们也喜欢。', on: 'brunch eggs', pictures: 1 },
    { content: '味道可以，中午人多，等了二十分钟。', score: 2, reply: '抱歉让您久等，现在中午多了一位咖啡师。' },
    { content: '靠窗的位置很舒服，一壶茶坐了一下午。', on: 'pot honey-tea dark nut-bowl' },
  ],
  9: [
    { content: '老师很耐心，一直站在旁边看我们动手，不赶时间。', on: 'service-brewing service-pottery service-flowers service-candles', pictures: 1 },
    { content: '和女儿一起来的，成品第三周就寄到了，她每天都要用。', on: 'service-pottery service-candles', pictures: 2 },
    { content: '在家冲了两年，来了才知道水温一直高了。', on: 'service-brewing' },
    { content: '安静，茶点也好吃，约了朋友下个月再来。', on: 'service-tea service-window', pictures: 1 },
    { content: '到店给店员看一下码就入座了，不用排队。', on: 'service-window service-brunch' },
    { content: '放了两年的锈锅，拿回来跟新的一样。', on: 'service-pan-care', pictures: 1 },
    { content: '师傅修之前先报价，还把换下来的零件给我看。', on: 'service-lamp-care service-sound-care service-board-care service-stool-care' },
    { content: '准时上门，鞋套自带，走的时候地也擦了。', on: 'service-interior service-rug-care service-stool-care' },
    { content: '比约好的时间晚了二十分钟开始，别的都好。', score: 2, reply: '那天前一场延后了，抱歉让您久等，下次来请您喝一杯。' },
    { content: '改过一次时间，客服很快就回了。' },
    { content: '第二次来了，推荐给了同事。' },
  ],
}

/**
 * These follow the sentences of the category and are left out for dishes and services, since they
 * speak of parcels and delivery.
 */
const anyone: Words[] = [
  { content: '包装很用心，还有一张手写的卡片。' },
  { content: '物流快，客服说话也客气。' },
  { content: '好看好用，推荐。' },
  { content: '价格合适，活动的时候买更划算。' },
  { content: '和描述一致，满意。' },
  { content: '一般般，对得起这个价钱。', score: 2 },
  { content: '等了一周终于到了，没有失望。' },
  { content: '家人很喜欢，下次还来。' },
  { content: '朋友推荐来的，果然不错。' },
]

/** What shoppers have said since the shop was started. */
interface Said { goods_id: number, score: Score, content: string, nickname: string, avatar_url: string, pic_list: string[] }
/**
 * Kept newest first, because addComment inserts at the front; commentsOn relies on that order and
 * doesn't sort.
 */
const fresh: (Said & { added: Date })[] = []
/**
 * Stores a copy stamped with the current time, so later changes to the caller's object don't
 * replace its fields here.
 */
export const addComment = (said: Said): void => void fresh.unshift({ ...said, added: new Date() })

/**
 * In milliseconds, to be subtracted from Date.now().
 */
const day = 24 * 3_600_000

/** What buyers say about a goods, the latest first. The more it sells, the more they say. */
export function commentsOn(goods: Goods) {
  const { id, slug, cat_id, sales } = goods
  // The tens of cat_id are the category of the first level: 42 belongs to 4. An unknown category
  // gives an empty list.
  const own = (words[Math.floor(cat_id / 10)] ?? []).filter(({ on }) => !on || on.split(' ').includes(slug))
  // The category's sentences are rotated by the id so that neighbouring goods don't open with the
  // same one: with four sentences, id 10 starts at the third (10 % 4 = 2). If there are none, the
  // remainder is NaN, which slice takes as 0, and both parts stay empty. The cut then allows one
  // comment per full hundred sold: 650 sales give at most 6, fewer than 100 give none.
  const said = [...own.slice(id % own.length), ...own.slice(0, id % own.length), ...isDish(goods) || isService(goods) ? [] : anyone]
    .slice(0, Math.min(own.length + anyone.length, Math.floor(sales / 100)))
  // The added time is taken out of the result and replaced by the first ten characters of its
  // formatted form, as for the prepared comments.
  const now = fresh.filter(({ goods_id }) => goods_id === id)
    .map(({ added, ...comment }) => ({ ...comment, reply_content: '', addtime: time(added).slice(0, 10) }))
  // Each prepared comment is dated three days before the previous one, counted back from now,
  // which keeps the latest first. For id 4 the first is 2 days old (0 + 1 + 1) and the next 5;
  // their names are at places 20 % 18 = 2 and 27 % 18 = 9. Portraits run from 1 to 12 in steps of
  // 5, so they repeat after twelve comments.
  return [...now, ...said.map(({ content, score = 3, pictures = 0, reply = '' }, index) => ({
    score, content, reply_content: reply,
    nickname: buyers[(id * 5 + index * 7) % buyers.length]!,
    avatar_url: picture(`people/${(id + index * 5) % 12 + 1}.webp`),
    addtime: time(new Date(Date.now() - (index * 3 + id % 3 + 1) * day)).slice(0, 10),
    pic_list: Array.from({ length: pictures }, (_, at) => at ? picture(`scenes/story-${id % 3 + 1}.webp`) : cover(goods)),
  }))]
}
