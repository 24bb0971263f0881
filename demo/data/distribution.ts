import { picture } from '../answers.ts'

/** How the shop lets its shoppers bring others. */
export const shareSetting = {
  level: 3,
  /** Who wants to become a distributor fills in a form, and the shop looks at it. */
  share_condition: 1,
  min_money: '10',
  first_name: '', second_name: '', third_name: '',
  pic_url_1: picture('posters/share-join.webp'),
  pic_url_2: picture('posters/share-wait.webp'),
  content: `1. 好友通过您的二维码或链接下单，订单完成后佣金计入可提现佣金。
2. 一级好友的佣金为实付金额的 8%，二级 4%，三级 2%。
3. 每次提现不少于 10 元，审核通过后 1 至 3 个工作日到账。
4. 订单退款的，对应佣金会一并扣除。`,
  agree: `欢迎加入 Tessamo 生活馆分销计划。

一、您可以把喜欢的商品分享给朋友。朋友通过您的分享下单并确认收货后，您获得相应的佣金。

二、请如实介绍商品，不夸大功效，不承诺商城没有承诺的服务。

三、请尊重他人，不群发骚扰信息，不以商城的名义招募代理或收取费用。

四、商品由商城统一发货并提供售后，您无需囤货，也不必垫付货款。

五、佣金以订单的实付金额计算，运费和优惠部分不计入。订单退款后，对应的佣金会扣除。

六、提现时请填写本人的收款账户。账户信息有误造成的损失由您承担。

七、您可以随时退出分销计划，已结算的佣金仍可提现。`,
}

const menu = (name: string, icon: string) => ({ name, icon: picture(`menu/${icon}.svg`) })
const word = (name: string) => ({ name })

/** What the operator calls things. */
export const custom = {
  menus: {
    qrcode: menu('推广码', 'qrcode'),
    order: menu('分销订单', 'order-all'), money: menu('分销佣金', 'points'), cash: menu('提现明细', 'card'), team: menu('我的团队', 'group'),
    team_money: menu('团队奖金', 'gift'), month: menu('月度奖金', 'sign-in'),
    area: menu('区域奖金', 'map'), shareholder: menu('股东分红', 'member'),
  },
  words: {
    parent_name: word('推荐人'), can_be_presented: word('可提现佣金'), cash: word('提现'),
    all_share_money: word('累计收益'), order_money: word('已结算'), order_money_un: word('未结算'),
    already_presented: word('已提现佣金'), pending_money: word('待打款佣金'), user_instructions: word('用户须知'), apply_cash: word('我要提现'),
    cash_money: word('提现金额'), cash_type: word('提现方式'),
  },
  share_name: word('分销商'),
}

/** The ways to get commission paid. Their places are their numbers. */
export const payTypes = [
  { name: '微信', icon: picture('ui/system/wechatapp.svg'), is_show: 1 },
  { name: '支付宝', icon: picture('ui/system/alipay.svg'), is_show: 1 },
  { name: '银行卡', icon: picture('menu/card.svg'), is_show: 1 },
  { name: '余额', icon: picture('menu/balance.svg'), is_show: 1 },
]

/** Whom "lin" has brought to the shop, and whom they have brought in turn; the portraits are numbers. */
export interface SampleMember { name: string, portrait: number, days: number, brought?: SampleMember[] }

const member = (name: string, portrait: number, days: number, brought: SampleMember[] = []): SampleMember =>
  ({ name, portrait, days, brought })

export const team: SampleMember[] = [
  member('阿泽的小厨房', 2, 4),
  member('苏打饼干', 3, 9),
  member('南风', 4, 16, [member('橘子汽水', 5, 6), member('慢慢来', 6, 11)]),
  member('周末去爬山', 7, 23),
  member('Mia', 8, 31, [member('一只小羊', 9, 12, [member('山雀', 10, 5)])]),
  member('老陈', 11, 38),
  member('木子', 12, 47, [member('今天吃什么', 2, 20), member('云朵面包店', 3, 26, [member('阿木', 4, 14), member('七七', 5, 18)])]),
  member('小林同学', 6, 58),
  member('半糖去冰', 9, 72, [member('晚安', 10, 40)]),
  member('江南小院的花花草草', 8, 80),
  member('豆豆妈', 5, 96, [member('拾光', 11, 61, [member('初夏', 12, 33)])]),
  member('阿宁', 10, 120),
]

/** What the team buys, again and again. */
export const baskets: [slug: string, num: number][][] = [
  [['lamp', 1]],
  [['cup', 2], ['coffee', 1]],
  [['blanket', 1], ['cushion', 2]],
  [['pan', 1]],
  [['tea', 2]],
  [['towel', 2], ['soap', 3], ['shampoo', 1]],
  [['headphones', 1]],
  [['orange', 2], ['honey', 1]],
  [['kettle', 1], ['teapot', 1]],
  [['candle', 1], ['diffuser', 1]],
  [['thermos', 1]],
]

/** What "lin" has asked to be paid: how long ago, how much, how it ended and by which way. */
export const withdrawals: [days: number, amount: number, status: 0 | 1 | 2 | 3, type: number][] = [
  [.2, 60, 0, 1], [3, 85.5, 1, 1], [12, 120, 2, 1], [19, 50, 3, 2], [26, 48, 2, 3], [34, 66.6, 2, 1], [41, 30, 2, 0], [49, 100, 2, 1],
  [57, 20, 3, 1], [66, 45, 2, 1], [74, 38, 2, 1], [85, 25.8, 2, 0], [97, 10, 2, 0],
]
