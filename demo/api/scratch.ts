/*
 * Deals scratch cards one at a time: index shows the next card, receive plays it and hands out the
 * following one. The prize is fixed by game.next before play is called, so the client can draw it
 * under the coating. Both steps use the card's number, which ties a scratch to the card last
 * shown.
 */
import { forShopper, ok, refuse, time, type Endpoints } from '../answers.ts'
import { money } from '../data/goods.ts'
import { nameOf, notePrize, wonRecords, type Prize } from '../prizes.ts'
import { couponNamed, gift, rounds } from '../rounds.ts'
import { shopperOf, type Shopper } from '../shoppers.ts'

const game = rounds('scratch', '刮刮乐', 8, [
  { type: 3, num: 66 }, { type: 5 }, gift('soap'), couponNamed('香气时刻'),
  { type: 5 }, { type: 1, price: 2.88 }, { type: 3, num: 20 }, { type: 5 },
])

const day = 24 * 3_600_000
for (const [days, prize, claimed] of [
  [9, gift('pencils'), true], [6, { type: 3, num: 20 }, true], [4, couponNamed('餐厨焕新券'), true], [2, gift('candle'), false],
] as const) notePrize({ id: 1 }, 'scratch', prize, { date: new Date(Date.now() - days * day), claimed })

/**
 * With 12 rounds counted, shopper 3 holds card 3012. As the count moves on, an old number no
 * longer fits, and receive refuses it.
 */
const numberOf = (shopper: Shopper): number => shopper.id * 1000 + game.count(shopper)

/** A card as the client gets it: what it holds is known before it is scratched. */
function card(shopper: Shopper) {
  const prize: Prize = game.next(shopper)
  return {
    id: numberOf(shopper), type: prize.type,
    price: prize.type === 1 ? money(prize.price) : '', num: prize.type === 3 ? prize.num : '',
    coupon: prize.type === 2 ? nameOf(prize) : '', gift: prize.type === 4 ? nameOf(prize) : '',
  }
}

const rule = `1. 每天有 8 次刮卡机会，零点更新，当天没用完的不累计。
2. 会员每刮一张消耗 10 积分，新朋友免费。
3. 刮开银色涂层即可看到奖品：余额、优惠券和积分当场到账。
4. 刮中实物奖品，请在“我的中奖记录”里点“立即兑换”，填写收货地址，也可以到店自取。
5. 奖品数量有限，先到先得。`

const friends = ['阿七', '小鹿', '南风', '林***满', '豆包', '木子', '橘子汽水', '老顾', '一只耳', '慢慢来']
const news = ['20积分', '香气时刻', '2.88元余额', '66积分', '冷制橄榄手工皂', '餐厨焕新券']

/** Somebody wins every twenty-odd seconds. */
const winners = () => Array.from({ length: 10 }, (_, back) => {
  // Time is cut into turns of 23 seconds, and the turn picks name and prize, so repeated calls
  // show the same ten rows with new ones moving in on top. Ten names and six prizes repeat as
  // pairs after 30 turns.
  const turn = Math.floor(Date.now() / 23_000) - back
  const create_time = time(new Date(turn * 23_000)).slice(5, 16)
  return { create_time, user: friends[turn % friends.length], name: news[turn % news.length] }
})

export const endpoints: Endpoints = {
  'scratch/setting': ({ access_token }) => {
    const shopper = shopperOf(access_token)
    return ok({ setting: { title: '刮刮乐', deplete_register: shopper ? game.cost(shopper) : 0, rule } })
  },
  'scratch/index': forShopper(shopper => {
    const closed = game.closed(shopper)
    return closed ? refuse(closed, { oppty: game.left(shopper) }) : ok({ list: card(shopper), oppty: game.left(shopper) })
  }),
  'scratch/receive': forShopper((shopper, { id }) => {
    if (Number(id) !== numberOf(shopper)) return refuse('这张卡已经刮过了')
    const closed = game.closed(shopper)
    if (closed) return refuse(closed)
    game.play(shopper)
    // Asked again after the play, which may have been the last one: then no new card is sent and
    // the reason becomes the message.
    const over = game.closed(shopper) ?? ''
    return ok({ list: over ? '' : card(shopper), oppty: game.left(shopper) }, over)
  }),
  'scratch/log': () => ok(winners()),
  'scratch/prize': forShopper((shopper, { page }) => ok(wonRecords(shopper, 'scratch', page, 1))),
  'scratch/qrcode': forShopper(({ id }) => ok({ pic_url: `/web/posters/scratch-0-${id}.svg` })),
}
