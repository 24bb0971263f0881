/*
 * Runs the shared red packets: a shopper opens one, others join it, and once it is split each
 * guest sees a share. Guests and shares are matched by position, with the opener first, so the
 * order of guests must not change. Refusals carry game_open beside the envelope.
 */
import { forShopper, ok, picture, refuse, type Endpoints } from '../answers.ts'
import { cover, goodsNamed, money } from '../data/goods.ts'
import { findPacket, isOpen, joinPacket, leastFor, ownPacket, secondsLeft, shares, startPacket, total } from '../red-packets.ts'

const rule = `1. 每人同时只能有一个进行中的红包，红包总额 20 元。
2. 24 小时内凑满 5 位小伙伴，红包自动拆开，每人随机分得一张满减券。
3. 每个红包每人只能帮拆一次，拆完后可以再开一个新的。
4. 满减券放在“我的优惠券”里，7 天内有效，自营商品通用。
5. 超过 24 小时没有拆开的红包会失效，下次记得早点喊人。`

/**
 * Built anew on each call, so prices are current.
 */
const recommended = () => ['candle', 'cup', 'cushion', 'chocolate'].map(slug => {
  const goods = goodsNamed(slug)
  const { id, name, price, original_price } = goods
  return { id, name, pic_url: cover(goods), price: money(price), original_price: money(original_price) }
})

export const endpoints: Endpoints = {
  'fxhb/open': forShopper(shopper => {
    const own = ownPacket(shopper)
    return ok(own ? { hongbao_id: own.id } : { coupon_total_money: total, rule })
  }),
  'fxhb/open-submit': forShopper(shopper => ok({ hongbao_id: (ownPacket(shopper) ?? startPacket(shopper)).id })),
  'fxhb/detail': forShopper((shopper, { id }) => {
    const packet = findPacket(id)
    if (!packet) return { ...refuse('这个红包不存在'), game_open: 1 }
    const { guests, split } = packet
    const best = Math.max(...shares)
    // Stays 0 until the packet is split, and for those who aren't guests; my_coupon is then null.
    // The second guest gets shares[1].
    const share = split && guests.includes(shopper) ? shares[guests.indexOf(shopper)]! : 0
    return ok({
      rule, share_title: `${guests[0]!.nickname}喊你一起拆红包，瓜分 ${total} 元`, share_pic: picture('scenes/gift.webp'),
      coupon_total_money: total, rest_user_num: shares.length - guests.length, rest_time: Math.max(0, secondsLeft(packet)),
      hongbao: { id: packet.id, is_finish: Number(split), is_expire: Number(!split && !isOpen(packet)) },
      hongbao_list: shares.map((money, place) => {
        // A place not yet taken is sent as 0 instead of an object.
        const guest = guests[place]
        return guest ? { nickname: guest.nickname, avatar_url: guest.avatar_url, coupon_money: money, is_best: money === best } : 0
      }),
      is_my_hongbao: guests[0] === shopper, my_coupon: share ? { use_minimum: leastFor(share), money: share } : null,
      goods_list: recommended(),
    })
  }),
  'fxhb/detail-submit': forShopper((shopper, { id }) => {
    const packet = findPacket(id)
    // The order matters: the later tests read a packet that the first has shown to exist. An empty
    // reason therefore also vouches for the assertions below.
    const why = !packet ? '这个红包不存在' : !isOpen(packet) ? '来晚了，红包已经结束' : packet.guests.includes(shopper) ? '您已经帮忙拆过了' : ''
    if (why) return { ...refuse(why), game_open: 1 }
    joinPacket(packet!, shopper)
    // split is read after joining, as the last guest to arrive may have opened the packet.
    return { ...ok(null, packet!.split ? '红包拆开了，看看您的手气' : '拆红包成功，等小伙伴到齐'), reload: 1 }
  }),
}
