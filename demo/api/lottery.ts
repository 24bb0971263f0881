/*
 * Serves the prize draws, from the list of running ones to the results. Opening the detail of a
 * running draw is also what enters a shopper, so that call changes data. Nearly everything shown
 * afterwards hangs on the status of the entry: 0 before the draw, 1 for a loss and more than 1 for
 * a win. Lucky codes are computed from the lottery and a number, both for the shopper and for the
 * other people listed.
 */
import { forShopper, ok, pageOf, refuse, time, type Endpoints } from '../answers.ts'
import { readWish } from '../cart.ts'
import { goodsDetails } from '../data/goods-details.ts'
import { cover, findGoods, money } from '../data/goods.ts'
import { banner } from '../data/home-design.ts'
import {
  codeOf, entriesOf, entryIn, findLottery, friendsOf, invite, join, lotteries, statusOf, type Entry, type Lottery,
} from '../lotteries.ts'
import { person } from '../people.ts'
import { shopperOf, shoppers, type Shopper } from '../shoppers.ts'

const rule = `1. 参与抽奖不花钱：选一件喜欢的，点“立即抽奖”就有一个幸运码。
2. 邀请好友参与，每来一位多得一个幸运码，中奖机会更大。
3. 活动结束时统一开奖，系统从全部幸运码中随机抽取。
4. 中奖后请在 7 天内点“立即兑换”填写收货地址，也可以到店自取。
5. 没中奖也别灰心，场馆里每天都有新的好物。`

/**
 * A lottery has the same id as its goods, which is why records send it as both lottery_id and
 * goods_id. The goods must exist for each lottery.
 */
const goodsOf = ({ id }: Lottery) => findGoods(id)!
const attrOf = ({ id }: Lottery) => JSON.stringify(readWish(id, 1, '')!.attr)
/**
 * Evaluated on each call, so a draw leaves the list as soon as its end has passed.
 */
const running = () => lotteries.filter(({ ends }) => ends > Date.now())
/**
 * Adds the shoppers who hold an entry to the lottery's own count of others: 120 others and 3
 * entries give 123.
 */
const players = (lottery: Lottery) => lottery.others + shoppers.filter(shopper => entryIn(shopper, lottery)).length
const mayJoin = (shopper: Shopper | undefined, lottery: Lottery) => Number(!entryIn(shopper, lottery))

/**
 * The end is kept in milliseconds but sent in whole seconds.
 */
function inList(shopper: Shopper | undefined, lottery: Lottery) {
  const { name, original_price } = goodsOf(lottery)
  return {
    id: lottery.id, goods: { name, cover_pic: cover(goodsOf(lottery)) }, num: players(lottery), stock: lottery.stock,
    original_price: money(original_price), end_time: Math.floor(lottery.ends / 1000), status: mayJoin(shopper, lottery),
  }
}

/**
 * Picks two fields so that the rest of a shopper's record isn't sent along.
 */
const user = ({ nickname, avatar_url }: Pick<Shopper, 'nickname' | 'avatar_url'>) => ({ nickname, avatar_url })

/** The code that an entry shows: after a win the one that won. */
const entryCode = ({ id, lottery }: Entry) => codeOf(lottery, id * 31)

function entryRecord(entry: Entry) {
  const { id, shopper, lottery, joined } = entry
  const { name, original_price } = goodsOf(lottery)
  // Any status but 0 means the draw is over, and the record then shows the draw time in place of
  // the time of joining.
  const status = statusOf(entry)
  const winners = lottery.stock
  return {
    id, lottery_id: lottery.id, goods_id: lottery.id, attr: attrOf(lottery), status,
    time: status ? `开奖时间 ${time(new Date(lottery.ends)).slice(0, 16)}` : `参与时间 ${time(new Date(joined)).slice(0, 16)}`,
    lucky_code: entryCode(entry), gift: { name, cover_pic: cover(goodsOf(lottery)), original_price: money(original_price) },
    lottery: { stock: lottery.stock }, parent_num: friendsOf(entry).length, pe_num: winners, user: user(shopper),
  }
}

/** Who takes part, or after the draw who has won. */
function peopleIn(entry: Entry, page: string | undefined) {
  const { shopper, lottery } = entry
  const status = statusOf(entry)
  // After the draw there is one winner for each piece in stock. Before it, at most 30 of the
  // others are listed.
  const others = Array.from({ length: status ? lottery.stock : Math.min(30, lottery.others) }, (_, at) =>
    ({ user: person(at * 5 + lottery.id), lucky_code: codeOf(lottery, at * 13 + 5) }))
  const own = { user: user(shopper), lucky_code: entryCode(entry) }
  // A loser is left out of the winners. Otherwise the shopper comes first and the last of the
  // others drops out to keep the length: with 3 in stock, a winner is followed by 2 others. If
  // there are no others, the shopper stands alone.
  const all = status === 1 ? others : [own, ...others.slice(0, -1)]
  return pageOf(all, page, status ? 10 : 30).list
}

export const endpoints: Endpoints = {
  'lottery/setting': () => ok({ title: '0元抽奖', rule }),
  'lottery/index': ({ access_token, page }) => ok({
    banner_list: Number(page) > 1 ? [] : [
      banner('giving', '/lottery/rule/rule'), { ...banner('living', '/pond/pond/pond'), open_type: '' },
    ],
    new_list: pageOf(running(), page, 8).list.map(lottery => inList(shopperOf(access_token), lottery)),
  }),
  'lottery/goods': ({ access_token, id }) => {
    const lottery = findLottery(id)
    if (!lottery) return refuse('这次抽奖已经结束了')
    const { name, detail, pic_list, video_url, original_price } = goodsDetails(goodsOf(lottery))
    return ok({
      goods: {
        id: lottery.id, name, detail, pic_list, video_url, original_price, num: players(lottery),
        status: mayJoin(shopperOf(access_token), lottery), content: lottery.stock === 2 ? '新疆、西藏、港澳台暂不发货' : '',
      },
      lottery_info: { id: lottery.id, stock: lottery.stock, end_time: Math.floor(lottery.ends / 1000), attr: attrOf(lottery) },
      lucky_list: Array.from({ length: 8 }, (_, at) => ({ user: person(at * 7 + lottery.id), lucky_num: 9 - at })),
    })
  },
  'lottery/clerk': ({ access_token, user_id, lottery_id }) => {
    // An invitation counts only if both people are known, yet the answer is ok either way.
    const [shopper, sharer] = [shopperOf(access_token), shoppers.find(({ id }) => id === Number(user_id))]
    if (shopper && sharer) invite(shopper, lottery_id, sharer)
    return ok()
  },
  'lottery/detail': forShopper((shopper, { id, lottery_id, page_num }) => {
    const lottery = findLottery(lottery_id)
    // A lottery_id finds the shopper's entry in that draw; without a known lottery, id is looked
    // up among the shopper's own entries.
    const known = lottery ? entryIn(shopper, lottery) : entriesOf(shopper).find(entry => entry.id === Number(id))
    // Somebody who took part can still open a finished draw. Only a shopper without an entry is
    // turned away, which also guarantees a lottery for the join below.
    if (!known && (!lottery || lottery.ends < Date.now())) return refuse('这次抽奖已经结束了')
    const entry = known ?? join(shopper, lottery!)
    return ok({ list: entryRecord(entry), num: players(entry.lottery), user_list: peopleIn(entry, page_num) })
  }),
  'lottery/lucky-code': forShopper((shopper, { id, page }) => {
    const entry = entriesOf(shopper).find(entry => entry.id === Number(id))
    if (!entry) return refuse('没有找到这次抽奖')
    const friends = friendsOf(entry)
    const own = { status: statusOf(entry), user: user(shopper), lucky_code: entryCode(entry) }
    const won = own.status > 1
    // The shopper's own code is counted with those of friends until it wins, when it moves to
    // award. Three friends make 4 before a win and 3 after it.
    return ok({ award: won ? own : { status: own.status }, own, num: friends.length + Number(!won), parent: pageOf(friends, page, 9).list })
  }),
  'lottery/prize': forShopper((shopper, { status, page }) => {
    // Statuses above 2 are folded into 2, so the tab for wins holds each stage after winning.
    const wanted = entriesOf(shopper).filter(entry => Math.min(2, statusOf(entry)) === Number(status))
    return ok({ list: pageOf(wanted, page).list.map(entryRecord) })
  }),
  'lottery/qrcode': forShopper(({ id }, { goods_id }) => ok({ pic_url: `/web/posters/lottery-${Number(goods_id)}-${id}.svg` })),
}
