/*
 * Answers requests about bargains, where friends push down the price of goods until the shopper
 * buys or time runs out. Amounts, countdowns and cuts come from the bargains module; the code here
 * turns them into formatted money, percentages and status numbers. Requests about goods start from
 * the offer and look for a bargain the shopper has running on it, while requests about a bargain
 * find it by `order_id`. Browsing works without a shopper; starting, helping and listing one's own
 * bargains need one.
 */
import { forShopper, ok, pageOf, picture, refuse, time, type Endpoints } from '../answers.ts'
import {
  bargainsOf, begin, cutSoFar, findBargain, findOffer, help, offers, priceNow, runningOn, secondsLeft, wayDown, type Bargain, type Offer,
} from '../bargains.ts'
import { goodsDetails } from '../data/goods-details.ts'
import { cover, money } from '../data/goods.ts'
import { banner } from '../data/home-design.ts'
import { person } from '../people.ts'
import { shopperOf, shoppers } from '../shoppers.ts'

const gone = refuse('这件商品不参加砍价了')
const step = (name: string, icon: string) => ({ name, url: picture(icon) })
const next = step('', 'ui/store/jiantou_r.svg')
/**
 * The arrows are entries of the list like the steps, with an empty name, so four steps make seven
 * entries.
 */
const flow = [
  step('选好商品', 'menu/gift.svg'), next, step('邀请好友', 'menu/group.svg'), next, step('一起砍价', 'menu/bargain.svg'), next,
  step('低价带走', 'menu/order-unsent.svg'),
]

const rules = `1. 每件商品同时只能发起一次砍价，发起后 24 小时内有效。
2. 把砍价分享给好友，每位好友可以帮您砍一刀，砍掉的金额随机。
3. 随时可以按当前价购买，不一定要砍到底价。砍到底价后请尽快下单，库存有限。
4. 时间到了还没有下单，砍价自动结束，可以重新发起。
5. 砍价商品按下单时的价格结算，售后按普通订单办理。
6. 用程序或虚假账号砍价的，订单会被取消。`

/** Who has helped, a page at a time. */
const cutsOf = ({ cuts }: Bargain, page?: string) => pageOf(cuts, page, 6).list

/** A shopper's own bargain as the page of the goods shows it. */
const summary = (bargain: Bargain, page?: string) => ({
  order_id: bargain.id, price: money(priceNow(bargain)), money_per: Math.round(cutSoFar(bargain) / wayDown(bargain) * 100),
  bargain_info: cutsOf(bargain, page).map(({ nickname, avatar_url, price }) => ({ nickname, avatar: avatar_url, price: money(price) })),
})

/**
 * The bargain is optional and affects just `reset_time`: with one, the countdown is that of the
 * bargain, without one, that of the whole offer.
 */
function goodsRecord({ goods, min_price, num, sale, begins, ends, content }: Offer, bargain?: Bargain) {
  const { detail, pic_list, video_url } = goodsDetails(goods)
  // Whole seconds from now, negative once the moment has passed; 90,500 ms ahead gives 91. The
  // callers cut it off at 0, so a `foreshow_time` of 0 means the offer has begun.
  const until = (moment: number) => Math.round((moment - Date.now()) / 1000)
  return {
    id: goods.id, name: goods.name, pic_list, video_url, detail, price: money(goods.price), min_price: money(min_price), num, sale, content,
    reset_time: bargain ? secondsLeft(bargain) : Math.max(0, until(ends)), foreshow_time: Math.max(0, until(begins)),
    begin_time: time(new Date(begins)), end_time: time(new Date(ends)),
  }
}

const status = { running: 0, bought: 1, over: 2 }
/**
 * Buying is checked before the clock, so a bargain that ended in an order stays bought after its
 * time is up.
 */
const statusOf = (bargain: Bargain): number =>
  bargain.ordered ? status.bought : secondsLeft(bargain) ? status.running : status.over

/** How wide the client draws the whole way down, and half of the sign that stands on it. */
const track = 600
const sign = 70

/**
 * `bargain/index` takes the first offer and the first bargain of the third shopper for its banners
 * without checking, so both have to exist whenever it is asked.
 */
export const endpoints: Endpoints = {
  'bargain/setting': () => ok({ content: rules }),
  'bargain/index': ({ page }) => ok({
    banner_list: [
      banner('bargain', '/bargain/goods/goods?goods_id=' + offers[0]!.goods.id),
      banner('bargain-help', '/bargain/activity/activity?order_id=' + bargainsOf(shoppers[2])[0]!.id),
    ],
    goods_list: pageOf(offers, page, 8).list.map(({ goods, min_price, num, sale }) => ({
      goods_id: goods.id, name: goods.name, cover_pic: cover(goods), price: money(goods.price), min_price: money(min_price), num, sale,
      user_list: sale ? [1, 2, 3].map(at => ({ avatar_url: person(goods.id + at * 5).avatar_url })) : [],
    })),
  }),
  'bargain/goods': ({ goods_id, access_token }) => {
    const offer = findOffer(goods_id)
    if (!offer) return gone
    // Someone who isn't signed in can see the page as well; with no running bargain `bargain_info`
    // is false.
    const bargain = runningOn(shopperOf(access_token), goods_id)
    return ok({ goods: goodsRecord(offer, bargain), bargain_info: bargain ? summary(bargain) : false, flow })
  },
  'bargain/goods-user': forShopper((shopper, { goods_id, page }) => {
    const bargain = runningOn(shopper, goods_id)
    return bargain ? ok({ bargain_info: summary(bargain, page) }) : refuse('这次砍价已经结束')
  }),
  'bargain/bargain-submit': forShopper((shopper, { goods_id }) => {
    const offer = findOffer(goods_id)
    if (!offer) return gone
    if (offer.begins > Date.now()) return refuse('活动还没有开始')
    // Being too late and being sold out get the same answer. These checks come before the search
    // for a running bargain, so once the offer has ended even a running one is no longer handed
    // back here.
    if (offer.ends < Date.now() || !offer.num) return refuse('来晚了，已经被砍光了')
    // A second tap returns the id of the bargain that is already running, which keeps a shopper to
    // one at a time on the same goods.
    return ok({ order_id: (runningOn(shopper, goods_id) ?? begin(shopper, offer)).id })
  }),
  'bargain/bargain': forShopper((shopper, { order_id }) => {
    const bargain = findBargain(order_id)
    if (!bargain) return refuse('没有找到这次砍价')
    // A cut of 0 means the help didn't count. That is still a normal answer, with `bargain_status`
    // false, and not a refusal.
    const price = help(bargain, shopper)
    return ok({ bargain_status: price > 0, bargain_price: money(price) })
  }),
  'bargain/activity': forShopper((shopper, { order_id, page }) => {
    // The bargain is looked up among those of all shoppers, because friends open this page too.
    // `is_owner` then tells the client which side is looking, by comparing the shopper objects
    // themselves.
    const bargain = findBargain(order_id)
    if (!bargain) return refuse('没有找到这次砍价')
    const { goods, min_price } = bargain
    // The same share as in `summary`, but measured along the track and not in percent. With 30 of
    // 40 yuan cut it is 450 of 600, and the sign starts at 380; it stays at 0 until 70 of the
    // track is filled.
    const money_per = Math.round(cutSoFar(bargain) / wayDown(bargain) * track)
    return ok({
      goods_id: goods.id, goods_name: goods.name, cover_pic: cover(goods), order_user_name: bargain.shopper.nickname,
      order_user_avatar: bargain.shopper.avatar_url, content: '我看中了这件好物，帮我砍一刀吧！',
      reset_time: secondsLeft(bargain), status: statusOf(bargain), price: money(priceNow(bargain)), original_price: money(goods.price),
      min_price: money(min_price), money: money(cutSoFar(bargain)), money_per, money_per_t: Math.max(0, money_per - sign),
      is_owner: bargain.shopper === shopper, share_title: `帮我砍一刀，${goods.name}最低${min_price}元`,
      bargain_info: cutsOf(bargain, page).map(({ nickname, avatar_url, price }) =>
        ({ nickname, avatar: avatar_url, price_content: `砍掉${money(price)}元` })),
    })
  }),
  'bargain/order-list': forShopper((shopper, { status: wanted = '-1', page }) => {
    // The filter arrives as text: '-1' keeps all bargains, '0' the running ones, '1' the bought
    // and '2' those that ran out.
    const own = bargainsOf(shopper).filter(bargain => wanted === '-1' || statusOf(bargain) === Number(wanted))
    // `price` here is what is still left to cut, not what the goods cost now: at 80 yuan with a
    // lowest price of 50 it is 30.
    return ok(pageOf(own.map(bargain => ({
      order_id: bargain.id, cover_pic: cover(bargain.goods), goods_name: bargain.goods.name, reset_time: secondsLeft(bargain),
      price: money(priceNow(bargain) - bargain.min_price), min_price: money(bargain.min_price), status: statusOf(bargain),
      content: bargain.ordered ? `砍价成功，${money(priceNow(bargain))}元带回家` : '时间到了，没有下单',
    })), page))
  }),
  'bargain/qrcode': ({ goods_id, access_token }) => findOffer(goods_id)
    ? ok({ pic_url: `/web/posters/bargain-${Number(goods_id)}-${shopperOf(access_token)?.id ?? 0}.svg` }) : gone,
}
