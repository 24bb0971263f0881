/*
 * Lists a shopper's cards, shows one with its code, and lets a clerk redeem it. The date in `used`
 * is the whole state of a card: absent while it can be redeemed, set at redemption, and read by
 * the filter and the refusals alike.
 */
import { forShopper, ok, pageOf, refuse, time, type Endpoints } from '../answers.ts'
import { cardsOf, findCard } from '../cards.ts'
import { qrCode } from '../qr-code.ts'

type Card = ReturnType<typeof cardsOf>[number]

const record = ({ id, card_name, card_pic_url, card_content, used }: Card) =>
  ({ id, card_name, card_pic_url, card_content, is_use: used ? 1 : 0, clerk_time: used ? time(used) : '' })

export const endpoints: Endpoints = {
  'user/card': forShopper((shopper, { status, page }) =>
    ok(pageOf(cardsOf(shopper).filter(({ used }) => Boolean(used) === (Number(status) === 2)).map(record), page))),
  'user/card-detail': forShopper((shopper, { user_card_id }) => {
    // Searches the shopper's own cards, so someone else's id counts as not found.
    const card = cardsOf(shopper).find(({ id }) => id === Number(user_card_id))
    return card ? ok({ list: record(card) }) : refuse('没有找到这张卡券')
  }),
  'user/card-qrcode': forShopper((shopper, { user_card_id }) => {
    const card = cardsOf(shopper).find(({ id }) => id === Number(user_card_id))
    if (!card) return refuse('没有找到这张卡券')
    return card.used ? refuse('这张卡券已经使用过了') : ok({ url: qrCode('/pages/card-clerk/card-clerk?scene=' + card.id) })
  }),
  'user/card-clerk': forShopper(({ is_clerk }, { user_card_id }) => {
    // Looks beyond the clerk's own cards, since the card belongs to a customer.
    const card = findCard(user_card_id)
    if (!is_clerk) return refuse('您不是核销员，不能核销卡券')
    if (!card) return refuse('没有找到这张卡券')
    if (card.used) return refuse('这张卡券已于 ' + time(card.used) + ' 核销')
    // A second scan then stops at the check above, which names this time.
    card.used = new Date()
    return ok(null, '核销成功')
  }),
}
