/*
 * Serves the pages where walked steps become a currency that buys goods or goes into day
 * challenges. Steps arrive sealed in encrypted_data, and forWalker opens them before a handler
 * runs, while handlers that need no steps use forShopper or stand alone. What a shopper exchanged
 * today, the reminder and the friends who came live in the walks map, in memory. Balances go
 * through the step purse, and entries to challenges come from the challenges module. Loading the
 * module fills in a month of history for the first shopper.
 */
import { forShopper, ok, pageOf, refuse, type Endpoint, type Endpoints, type Fields } from '../answers.ts'
import { stockOf, unitPrice } from '../cart.ts'
import { arrived, challengeOn, joinChallenge, partIn, partRecord, partsOf, poolOf, statusOf, walkers } from '../challenges.ts'
import { goodsDetails } from '../data/goods-details.ts'
import { cover, findGoods, money, stepGoods } from '../data/goods.ts'
import { person } from '../people.ts'
import { shoppers, type Shopper } from '../shoppers.ts'
import { addCurrency, currencyEntries, currencyOf } from '../step-purse.ts'
import { dayOf, dayText, momentOf, openSteps, sealSteps, stepsOn, timeText } from '../walker.ts'
import { orderGift, wanted } from './prize-orders.ts'

const setting = {
  title: '步数换好礼', share_title: '每天走一走，好物免费换', convert_ratio: 1000, convert_max: 20_000,
  rule: `1. 每走 1000 步可以兑换 1 个活力币，每天最多兑换 20000 步。
2. 当天的步数当天有效，零点清零，记得在睡前兑换。
3. 每邀请一位好友来走路，你的步数永久增加 0.5%，从第二天起生效。
4. 活力币可以兑换商品，也可以报名步数挑战，不能提现。
5. 满 99 活力币的订单包邮，其余收取 10 元运费。`,
  activity_rule: `1. 挑战以天为单位，比赛开始前报名，并支付活力币作为保证金，保证金全部进入奖金池。
2. 比赛日 24 点前步数达标，并点击“提交成绩”，才算完成挑战。
3. 挑战结束后，由所有达标的人平分奖金池，奖金自动发放到“我的活力币”。
4. 没有达标，或者忘记提交成绩，保证金不退还。`,
}

/** What a shopper has done about today's steps, and who came along. */
interface Walk { day: number, exchanged: number, remind: 0 | 1, friends: { nickname: string, avatar_url: string, came: Date }[] }
/**
 * Keyed by the shopper object itself. Having a key also means the shopper has been here before,
 * which comeAlong relies on.
 */
const walks = new Map<Shopper, Walk>()
/**
 * Returns the live record, so callers change it in place. Day 0 makes a new record take today's
 * date at once. On a later day exchanged falls back to 0, while remind and friends stay. The call
 * also enters the shopper in walks.
 */
function walkOf(shopper: Shopper): Walk {
  const walk = walks.get(shopper) ?? { day: 0, exchanged: 0, remind: 0, friends: [] }
  if (walk.day !== dayOf()) Object.assign(walk, { day: dayOf(), exchanged: 0 })
  walks.set(shopper, walk)
  return walk
}

/** Each friend adds half a percent to the steps, from the next day on; in tenths of a percent. */
const bonus = ({ friends }: Walk, day = dayOf()): number => friends.filter(({ came }) => dayOf(came) < day).length * 5
/**
 * Counts the friends bonus leaves out today: they raise the ratio from tomorrow.
 */
const cameToday = ({ friends }: Walk): number => friends.filter(({ came }) => dayOf(came) === dayOf()).length

const [lin] = shoppers as [Shopper]
walkOf(lin).remind = 1
// Friend 0 came a minute ago and the other sixteen 2, 4, up to 32 days ago, newest first as
// comeAlong keeps them. Sixteen times 5 gives a bonus of 80, or 8 percent, today and 85 tomorrow,
// unless the minute reaches back over midnight.
walkOf(lin).friends = Array.from({ length: 17 }, (_, at) =>
  ({ ...person(at * 5 + 2), came: at ? momentOf(dayOf() - at * 2, 7 + at * 3 % 14) : new Date(Date.now() - 60_000) }))
for (let ago = 30; ago > 0; ago--) {
  // Leaves out the days 4, 13 and 22 back, so the history has gaps. The rate is that of
  // step/convert without a bonus: 8437 steps become 843 hundredths, or 8.43.
  if (ago % 9 !== 4) addCurrency(lin, Math.floor(stepsOn(dayOf() - ago) / 10) / 100, 0, '', momentOf(dayOf() - ago, 21.5 + ago % 5 / 7))
}
const pencils = stepGoods[1]!
const brush = stepGoods[2]!
addCurrency(lin, -pencils.price, 1, pencils.name, momentOf(dayOf() - 15, 12.2))
addCurrency(lin, -brush.price, 1, brush.name, momentOf(dayOf() - 4, 19.1))
// Gives the brush's price back a day after it was spent, so these two entries cancel out in the
// balance but both show in the log.
addCurrency(lin, brush.price, 1, brush.name, momentOf(dayOf() - 3, 8.4))

/** Today's steps as the phone tells them. */
function readSteps({ encrypted_data }: Fields): number | undefined {
  // Data that openSteps throws on and an empty list of days both end as undefined, which forWalker
  // answers with a refusal.
  try {
    return openSteps(encrypted_data).stepInfoList.at(-1)?.step
  } catch {
    return undefined
  }
}
/** An endpoint that wants to know how far the shopper has walked. */
const forWalker = (answer: (shopper: Shopper, steps: number, fields: Fields) => ReturnType<Endpoint>): Endpoint =>
  forShopper((shopper, fields) => {
    const steps = readSteps(fields)
    // Compared with undefined, not tested for truth, because 0 steps is a valid count early in the
    // day.
    return steps === undefined ? refuse('步数读取失败，请重新打开页面') : answer(shopper, steps, fields)
  })

/** Somebody who follows a friend's link for the first time helps that friend. */
function comeAlong(shopper: Shopper, inviter: string | undefined): void {
  // A missing inviter becomes NaN, which equals no id, so the visit goes on without a friend to
  // reward.
  const friend = shoppers.find(({ id }) => id === Number(inviter))
  // The walks test must run before anything calls walkOf for this shopper, or a first visit would
  // look like a return. The last test keeps shoppers from gaining by their own link.
  if (!walks.has(shopper) && friend && friend !== shopper) {
    const { nickname, avatar_url } = shopper
    walkOf(friend).friends.unshift({ nickname, avatar_url, came: new Date() })
  }
}

/**
 * A challenge is known by its day number, so that number serves as the id of the entry. Without an
 * entry the log is empty and the status is an empty text.
 */
const entryOf = (part: ReturnType<typeof partIn>) => ({ log: part ? [{ id: part.day }] : [], log_status: part ? statusOf(part) : '' })

/**
 * Puts the shopper among made-up people whose balances fall along a square curve: with 13 of them
 * from 171.87 down to 32.43. A shopper with a balance of 0 stays out of the list, so indexOf gives
 * -1 and the place is 0.
 */
const rank = (shopper: Shopper, people: number) => {
  const own = { user: { nickname: shopper.nickname, avatar_url: shopper.avatar_url }, step_currency: currencyOf(shopper) }
  const others = Array.from({ length: people }, (_, at) => ({ user: person(at * 7 + 3), step_currency: (people - at) ** 2 * .83 + 31.6 }))
  const list = [...others, ...own.step_currency ? [own] : []].sort((one, other) => other.step_currency - one.step_currency)
  return { own, list, place: list.indexOf(own) + 1 }
}
/**
 * Formats balances after rank has sorted them as numbers.
 */
const shown = ({ user, step_currency }: ReturnType<typeof rank>['own']) => ({ user, step_currency: money(step_currency) })

export const endpoints: Endpoints = {
  /** Stands for the phone, which counts the steps. */
  'sample/steps': () => ok(sealSteps()),

  'step/setting': () => ok(setting),
  'step/index': forWalker((shopper, _, { encrypted_data, user_id, page }) => {
    // Has to come before walkOf, which would mark the shopper as known. The user_id here is that
    // of the friend whose link was followed.
    comeAlong(shopper, user_id)
    const walk = walkOf(shopper)
    const today = dayOf()
    const { name, step_num, bail } = challengeOn(today)
    const part = partIn(shopper, today)
    // In the answer now_ratio is the bonus that counts today, and ratio the one for tomorrow,
    // which includes the friends who came today.
    return ok({
      run_data: openSteps(encrypted_data),
      user_data: {
        user_id: shopper.id, step_currency: money(currencyOf(shopper)), now_ratio: bonus(walk), ratio: bonus(walk, today + 1),
        convert_num: walk.exchanged, remind: walk.remind, invite_list: walk.friends.slice(0, 4).map(({ avatar_url }) => ({ avatar_url })),
        all_invite: walk.friends.length, now_invite: cameToday(walk),
      },
      activity_data: {
        id: today, name, open_date: dayText(today, '.'), step_num, bail_currency: bail, people_num: walkers(today),
        suc_currency: money(poolOf(today)), suc_num: arrived(today), ...entryOf(part),
      },
      banner_list: [], ad_data: null,
      goods_data: pageOf(stepGoods, page, 6).list
        .map(item => ({ id: item.id, cover_pic: cover(item), name: item.name, price: money(item.price) })),
    })
  }),
  'step/convert': forWalker((shopper, steps, { num }) => {
    const walk = walkOf(shopper)
    // The num sent can lower the count but not lift it above the sealed steps. With a bonus of 80,
    // 5000 steps count as 5400.
    const counted = Math.floor(Math.min(steps, Number(num)) * (1000 + bonus(walk)) / 1000)
    // The daily limit applies after the bonus, and earlier exchanges come off last. With 24000
    // counted and 15000 exchanged, 5000 are left, worth 5.
    const left = Math.min(counted, setting.convert_max) - walk.exchanged
    const convert = Math.floor(left * 100 / setting.convert_ratio) / 100
    // Fewer than 10 steps left round down to 0 and are refused with exchanged untouched, so they
    // can still count later today. Written as a negation, the test also stops NaN from a num that
    // is no number.
    if (!(convert > 0)) return refuse('步数不足')
    // Adds steps with their bonus, the same measure as counted, so the next call subtracts like
    // from like.
    walk.exchanged += left
    addCurrency(shopper, convert, 0)
    return { ...ok(null, '兑换成功'), list: { num: left, convert: money(convert) } }
  }),
  'step/remind': forShopper((shopper, { remind }) => {
    walkOf(shopper).remind = remind === '1' ? 1 : 0
    return ok()
  }),

  'step/goods': ({ goods_id }) => {
    const item = stepGoods.find(({ id }) => id === Number(goods_id))
    if (!item) return refuse('商品不存在或已下架')
    return ok({ goods: { ...goodsDetails(item), service_list: ['步数兑换', '48小时发货', '满99活力币包邮'], is_share: 0 } })
  },
  'step/submit': forShopper((shopper, fields) => {
    const wish = wanted(fields)
    const item = wish && findGoods(wish.goods_id)
    // An item is found only through a wish, which is why wish! holds from here on. An unreadable
    // wish, unknown goods, goods outside the mall and short stock share one refusal.
    if (!item?.in_mall || stockOf(wish!) < wish!.num) return refuse('库存不足')
    const price = unitPrice(shopper, wish!) * wish!.num
    if (price > currencyOf(shopper)) return refuse('活力币不足')
    const answer = orderGift(shopper, wish!, fields, price)
    // Pays after the order is accepted, so a refused order leaves the balance as it was.
    if (answer.code === 0) addCurrency(shopper, -price, 1, item.name)
    return answer
  }),

  'step/log': forShopper((shopper, { status, page }) => {
    // Status 2 asks for spending and any other value for income. An amount of -8 under status 2
    // compares false with false and stays. The sign is dropped below, since the chosen list
    // already tells the direction.
    const wanted = currencyEntries(shopper).filter(({ amount }) => amount > 0 === (status !== '2'))
    const log = pageOf(wanted, page, 6).list.map(({ type, name, amount, added }) => ({
      type, create_time: timeText(added), step_currency: money(Math.abs(amount)), ...type === 2 ? { activity: { name } } : { name },
    }))
    return ok({ user: { step_currency: money(currencyOf(shopper)) }, log })
  }),

  'step/activity': forWalker((shopper, steps, { page }) => {
    const days = Array.from({ length: 5 }, (_, at) => dayOf() + at)
    const activity_data = pageOf(days, page, 3).list.map(day => {
      const { name, step_num } = challengeOn(day)
      const part = partIn(shopper, day)
      return {
        id: day, name, open_date: dayText(day), step_num, people_num: walkers(day), currency_num: money(poolOf(day)),
        award_num: arrived(day), ...entryOf(part),
      }
    })
    return { ...ok(), list: { run_data: steps, ad_data: null, activity_data } }
  }),
  'step/activity-submit': forWalker((shopper, steps, { activity_id, num }) => {
    const part = partIn(shopper, Number(activity_id))
    // Covers both a shopper without an entry and an entry for another day.
    if (part?.day !== dayOf()) return refuse('请在比赛当天提交成绩')
    const walked = Math.min(steps, Number(num))
    if (walked < challengeOn(part.day).step_num) return refuse('步数还没有达标，继续加油')
    // The first accepted result stays. Submitting again answers ok and changes nothing.
    part.submitted ??= walked
    return ok()
  }),
  'step/activity-detail': ({ activity_id }) => {
    const day = Number(activity_id)
    if (!day) return refuse('挑战不存在')
    const { name, step_num, bail } = challengeOn(day)
    return ok({ list: { name, step_num, open_date: dayText(day, '.'), bail_currency: bail } })
  },
  'step/activity-join': forShopper((shopper, { activity_id }) => {
    const day = Number(activity_id)
    // Entry closes when the day of the race begins. The negated test also refuses an activity_id
    // that is no number.
    if (!(day > dayOf())) return refuse('报名已经结束，请选择其它日期')
    if (partIn(shopper, day)) return refuse('您已经报名，比赛日记得来参加')
    if (challengeOn(day).bail > currencyOf(shopper)) return refuse('活力币不足')
    joinChallenge(shopper, day)
    return ok()
  }),
  'step/activity-log': forShopper((shopper, { page }) => {
    const records = partsOf(shopper).map(partRecord)
    const reached = records.filter(({ log_status }) => log_status === 1)
    // Winnings are summed from the records' formatted amounts, hence the Number call. Two reached
    // out of three give a ratio of 67, and no records give 0 instead of a division by zero.
    return ok({
      info: {
        currency: money(reached.reduce((sum, { user_currency }) => sum + Number(user_currency), 0)), total_bout: records.length,
        bout: reached.length, bout_ratio: records.length ? Math.round(reached.length / records.length * 100) : 0,
      },
      list: pageOf(records, page).list,
    })
  }),

  'step/ranking': forShopper((shopper, { status, page }) => {
    const { own, list, place } = rank(shopper, status === '2' ? 23 : 13)
    return ok({ user: { ...shown(own), raking: place }, list: pageOf(list, page).list.map(shown), ad_data: null })
  }),
  'step/invite-detail': forShopper((shopper, { page }) => {
    const walk = walkOf(shopper)
    const invite_list = pageOf(walk.friends, page, 15).list
      .map(({ nickname, avatar_url, came }) => ({ nickname, avatar_url, invite_time: timeText(came).slice(0, 16) }))
    return ok({ info: { count: walk.friends.length, now_count: cameToday(walk) }, invite_list })
  }),

  'step/pic-list': ({ page }) => ok({
    pic_list: pageOf([1, 2, 3, 4, 5, 6], page, 4).list.map(id => ({ id, pic_url: `/web/posters/step-${id}.svg` })),
  }),
  'step/qrcode': forShopper((shopper, { goods_id, num }) =>
    ok({ pic_url: `/web/posters/step-${Number(goods_id)}-${shopper.id}-${Number(num)}.svg` })),
}
