/*
 * Shows a shopper's cart and changes it. The list is split by seller: goods with `mch_id` 0 stand
 * on their own, the others under their merchant, and merchants without a line are left out. Prices
 * and stock are looked up for each listing.
 */
import { forShopper, ok, readList, refuse, type Endpoints } from '../answers.ts'
import { cartOf, findInCart, putIntoCart, readWish, removeFromCart, shownChoices, stockOf, unitPrice, type CartLine } from '../cart.ts'
import { cover, findGoods, money } from '../data/goods.ts'
import { merchants } from '../data/merchants.ts'
import type { Shopper } from '../shoppers.ts'

/**
 * The goods of a line must still be found, or this throws. `unitPrice` is formatted money, while
 * `price` is the bare total: 3 pieces at 12.5 give 37.5.
 */
const item = (shopper: Shopper, line: CartLine) => {
  const goods = findGoods(line.goods_id)!
  const price = unitPrice(shopper, line)
  return {
    cart_id: line.cart_id, goods_id: goods.id, goods_name: goods.name, goods_pic: cover(goods), attr_list: shownChoices(line),
    unitPrice: money(price), num: line.num, price: price * line.num, max_num: stockOf(line),
    disabled: stockOf(line) === 0, // what is ticked only the client knows
  }
}

const sold = (shopper: Shopper, mch_id: number) =>
  cartOf(shopper).filter(({ goods_id }) => findGoods(goods_id)!.mch_id === mch_id).map(line => item(shopper, line))

interface Edited { cart_id?: number, num?: number }

export const endpoints: Endpoints = {
  'cart/list': forShopper(shopper => ok({
    list: sold(shopper, 0),
    mch_list: merchants.map(({ id, name }) => ({ id, name, list: sold(shopper, id) })).filter(({ list }) => list.length),
  })),
  'cart/add-cart': forShopper((shopper, { goods_id, attr, num }) => {
    const wish = readWish(goods_id, num, attr)
    if (!wish) return refuse('商品已下架')
    const there = findInCart(shopper, wish)?.num ?? 0
    // Pieces already in the cart count too: with 5 in stock and 4 in the cart, adding 2 makes 6
    // and is refused.
    if (there + wish.num > stockOf(wish)) return refuse(there ? `库存不足，购物车里已经有 ${there} 件` : '库存不足')
    putIntoCart(shopper, wish)
    return ok(null, '加入购物车成功')
  }),
  'cart/cart-edit': forShopper((shopper, { list, mch_list }) => {
    // Edits arrive in two lists, split by seller as in `cart/list`. `Object.values` accepts a
    // merchant's lines both as an array and as an object with keys.
    const edited = [...readList<Edited>(list), ...readList<{ list?: Edited[] }>(mch_list).flatMap(({ list }) => Object.values(list ?? []))]
    // Goes through the shopper's own lines, so edits with an unknown `cart_id` have no effect.
    for (const line of cartOf(shopper)) {
      const { num } = edited.find(({ cart_id }) => cart_id === line.cart_id) ?? {}
      // Zero, negative, fractional or missing numbers leave the line as it was; removing a line
      // takes `cart/delete`.
      if (Number.isInteger(num) && num! > 0) line.num = num!
    }
    return ok()
  }),
  'cart/delete': forShopper((shopper, { cart_id_list }) => {
    removeFromCart(shopper, readList<number | string>(cart_id_list).map(Number))
    return ok(null, '删除成功')
  }),
}
