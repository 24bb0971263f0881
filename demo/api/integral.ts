/*
 * Serves the points mall: signing in, browsing what points can buy, exchanging coupons and reading
 * the points ledger. Signing in adds points and a coupon exchange takes them, both through
 * addPoints. A coupon without a price changes hands at once, while one with a price waits for its
 * payment to call back. The points-past module is imported for its side effects only, as no name
 * is taken from it.
 */
import { forShopper, ok, pageOf, refuse, time, type Endpoints } from '../answers.ts'
import {
  exchangeCoupon, exchangedBy, exchangesLeft, findPointsCoupon, pointsCouponRecord, pointsCoupons, scopeOf, type PointsCoupon,
} from '../data/points-coupons.ts'
import { banner } from '../data/home-design.ts'
import { findPointsGoods, inCategory, pointsCategories, pointsGoodsDetails, pointsGoodsRow } from '../data/points-goods.ts'
import { money } from '../data/goods.ts'
import { ordersOf, state } from '../order-book.ts'
import { preparePayment } from '../payments.ts'
import '../points-past.ts'
import { addPoints, entriesOf } from '../purse.ts'
import { shopperOf, type Shopper } from '../shoppers.ts'
import { dayText, daysInARow, signIn, signInRules, signInsOf } from '../sign-ins.ts'

/**
 * These amounts are plain text. Signing in reckons with signInRules, so a change there has to be
 * repeated here and in register_rule below.
 */
const rules = [
  { title: '怎样获得积分', content: '每日签到得 10 积分，连续签到满 7 天起，每天再加赠 20 积分。\n购买自营商品，订单完成后每消费 10 元得 1 积分。' },
  { title: '积分可以做什么', content: '在积分商城兑换商品和优惠券；结算自营商品时，100 积分抵 1 元，每笔最多抵扣商品金额的 10%。' },
  { title: '积分会过期吗', content: '不会。账户注销后，剩余的积分随之清零。' },
  { title: '兑换后还能退吗', content: '商品发货前可以取消订单，积分和已付的金额原路退回。优惠券一经兑换，不退还积分。' },
]

/** Why a shopper can't have a coupon, if there is a reason. */
function refusal(shopper: Shopper, coupon: PointsCoupon): string | undefined {
  // The first reason found is the one shown: too few points, then no stock, then the shopper's own
  // limit. Falling through returns undefined, which callers read as permission.
  if (shopper.integral < coupon.integral) return '当前积分不足'
  if (coupon.left <= 0) return '已领完,来晚一步'
  if (exchangesLeft(shopper, coupon) <= 0) return '兑换次数已达上限'
}

export const endpoints: Endpoints = {
  'integral/index': ({ access_token }) => {
    // Guests can open this page; they are shown 0 points.
    const shopper = shopperOf(access_token)
    return ok({
      today: signInsOf(shopper).includes(dayText(new Date())) ? 1 : null,
      banner_list: [banner('giving', '/pages/integral-mall/goods-info/index?goods_id=17'), banner('living', '/pages/list/list?cat_id=3')],
      coupon_list: pointsCoupons.map(coupon => pointsCouponRecord(shopper, coupon)),
      user: { integral: shopper?.integral ?? 0 }, cat_list: pointsCategories,
    })
  },
  'integral/goods-list': ({ cat_id, page }) => ok({ list: pageOf(inCategory(Number(cat_id)), page).list.map(pointsGoodsRow) }),
  'integral/goods-info': ({ id }) => {
    const found = findPointsGoods(id)
    return found ? ok(pointsGoodsDetails(found)) : refuse('商品不存在或已下架')
  },

  'integral/coupon-info': ({ coupon_id, access_token }) => {
    const found = findPointsCoupon(coupon_id)
    return found ? ok({ coupon: pointsCouponRecord(shopperOf(access_token), found), info: scopeOf(found) }) : refuse('优惠券不存在或已下架')
  },
  'integral/exchange-coupon': forShopper((shopper, { id }) => {
    const coupon = findPointsCoupon(id)
    const wrong = coupon ? refusal(shopper, coupon) : '优惠券不存在或已下架'
    // An unknown coupon already has its text in wrong, so one refusal serves both cases, and below
    // this line the coupon is certain to exist.
    if (!coupon || wrong) return refuse(wrong!)
    // Kept as a function so that points and coupon change hands together, either right away or
    // only once the money has arrived.
    const exchange = () => {
      addPoints(shopper, -coupon.integral, '兑换优惠券：' + coupon.name)
      exchangeCoupon(shopper.id, coupon)
    }
    // Points or stock can run out before the payment is made, so open repeats the checks instead
    // of relying on the result above.
    if (coupon.price > 0) return ok(preparePayment(coupon.price, { open: () => !refusal(shopper, coupon), paid: exchange }), '恭喜，兑换成功')
    exchange()
    return ok(null, '恭喜，兑换成功')
  }),
  'integral/exchange': forShopper(shopper => ok({
    list: [{
      userCoupon: exchangedBy(shopper).map(({ coupon, held }) => ({
        coupon: pointsCouponRecord(shopper, coupon), integral: coupon.integral, price: money(coupon.price),
        end_time: Math.floor(held.until.getTime() / 1000), is_use: Number(held.used),
      })),
      goodsDetail: ordersOf(shopper, 'points').filter(order => order.state >= state.paid).map(order => {
        // An order without lines gives an undefined picture and name instead of failing the whole
        // list.
        const { lines: [line], points, total, order_no } = order
        return { pic: line?.pic, goods_name: line?.name, pay_integral: points, total_price: money(total), order: { order_no } }
      }),
    }],
  })),

  'integral/explain': ({ access_token, today = dayText(new Date()) }) => {
    const shopper = shopperOf(access_token)
    // A run of 0 days is sent as null, not as a record with 0.
    const continuation = daysInARow(shopper, today)
    return ok({
      register: continuation ? { continuation } : null,
      registerTime: signInsOf(shopper), today: signInsOf(shopper).includes(today) ? 1 : null,
      setting: {
        ...signInRules, integral_shuoming: rules,
        register_rule: [
          '1. 每天可以签到一次，得 10 积分。', '2. 连续签到满 7 天起，每天再加赠 20 积分。', '3. 中断一天，连续天数从头计算。',
          '4. 积分即时到账，可以在积分明细里查看。',
        ],
      },
    })
  },
  'integral/register': forShopper((shopper, { today = dayText(new Date()) }) => {
    // This check keeps a day from being rewarded twice, so it must come before signing in.
    if (signInsOf(shopper).includes(today)) return refuse('今天已经签到过了')
    // The day has to be recorded before the run is counted, or today would be missing from it and
    // the bonus would come a day late.
    signIn(shopper, today)
    const continuation = daysInARow(shopper, today)
    const { register_integral, register_continuation, register_reward } = signInRules
    // The bonus starts on the day that reaches the threshold and stays while the run lasts. With a
    // threshold of 7, the sixth day earns the base amount and the seventh earns base plus bonus.
    const rewarded = continuation >= register_continuation
    addPoints(shopper, register_integral + (rewarded ? register_reward : 0), rewarded ? '每日签到，连续签到加赠' : '每日签到')
    return ok({ continuation }, '签到成功')
  }),
  'integral/integral-detail': forShopper((shopper, { page, status }) => {
    const spent = Number(status) === 2
    // The comparison with 0 is evaluated first, and its result is then matched with spent. An
    // amount of -50 is listed under status 2; zero and gains are listed under any other status.
    const entries = entriesOf(shopper, 'integral').filter(({ amount }) => amount < 0 === spent)
    return ok({ list: pageOf(entries, page).list.map(({ title, amount, added }) =>
      ({ content: title, integral: amount, content_1: spent ? '使用' : '获得', addtime: time(added) })) })
  }),
}
