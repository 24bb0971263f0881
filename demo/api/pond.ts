/*
 * Runs a wheel of eight cells on top of the shared rounds. The draw yields a prize object and the
 * answer names its cell, so board, cells and the list given to rounds have to agree. Won prizes
 * are listed by wonRecords; on loading, three earlier wins are noted for shopper 1.
 */
import { forShopper, ok, picture, refuse, type Endpoints } from '../answers.ts'
import { cover, findGoods } from '../data/goods.ts'
import { nameOf, notePrize, wonRecords, type Prize } from '../prizes.ts'
import { couponNamed, gift, rounds } from '../rounds.ts'

/**
 * These objects are shared by the board and the rounds on purpose: the lottery finds the cell by
 * identity, and an equal copy would not be found.
 */
const points = { type: 3, num: 88 } as const
const balance = { type: 1, price: 5 } as const
const blank = { type: 5 } as const
const [coupon, bag] = [couponNamed('餐厨焕新券'), gift('bag')]
/** The eight cells, clockwise. */
const board: Prize[] = [points, gift('speaker'), couponNamed('香气时刻'), blank, balance, bag, coupon, gift('candle')]

const game = rounds('pond', '幸运大抽奖', 6, [coupon, blank, bag, points, blank, balance])

const day = 24 * 3_600_000
for (const [days, prize, claimed] of [[12, bag, true], [5, balance, true], [1, gift('chocolate'), false]] as const) {
  notePrize({ id: 1 }, 'pond', prize, { date: new Date(Date.now() - days * day), claimed })
}

/**
 * Type 4 has no icon, since a gift shows the cover of its goods.
 */
const icons = { 1: 'balance', 2: 'coupon', 3: 'points', 5: 'favorite' }
const cells = board.map((prize, index) => ({
  id: index + 1, name: nameOf(prize), type: prize.type,
  image_url: prize.type === 4 ? cover(findGoods(prize.gift.goods_id)!) : picture(`menu/${icons[prize.type]}.svg`),
}))

const rule = `1. 每天有 6 次抽奖机会，零点更新。
2. 会员每抽一次消耗 10 积分，新朋友免费。
3. 点“抽奖”后灯光开始转动，停在哪一格就得到哪一格的奖品。
4. 余额、优惠券和积分当场到账；实物奖品请在“中奖记录”里点“立即兑换”，可以寄到家，也可以到店自取。
5. 活动最终解释权归 Tessamo 生活馆所有。`

export const endpoints: Endpoints = {
  'pond/setting': () => ok({ title: '幸运大抽奖', rule }),
  'pond/index': forShopper(shopper => ok({
    list: cells, oppty: game.left(shopper), register: game.cost(shopper), integral: shopper.integral >= game.cost(shopper), time: true,
  })),
  'pond/lottery': forShopper(shopper => {
    const closed = game.closed(shopper)
    if (closed) return refuse(closed)
    // Ids start at 1: the bag at index 5 is cell 6. A prize missing from the board would give
    // index -1 and no cell.
    const { id } = cells[board.indexOf(game.play(shopper))]!
    return ok({ id, oppty: game.left(shopper) }, '')
  }),
  'pond/prize': forShopper((shopper, { page }) => ok(wonRecords(shopper, 'pond', page, 0))),
  'pond/qrcode': forShopper(({ id }) => ok({ pic_url: `/web/posters/pond-0-${id}.svg` })),
}
