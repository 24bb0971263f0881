/*
 * Answers requests in place of a server: it gathers the endpoints of all modules into one table
 * keyed by route, and turns a fetch-style call into a lookup there. A request is first flattened
 * into text fields and files, then overdue work on groups, orders and returns is done, and only
 * then does the endpoint run. The endpoint is handed over uncalled, because the last step decides
 * when to call it and how its answer is delivered.
 */
import { refuse, type Endpoints, type Fields } from './answers.ts'
import { endpoints as account } from './api/account.ts'
import { endpoints as addresses } from './api/addresses.ts'
import { endpoints as afterOrder } from './api/after-order.ts'
import { endpoints as bargain } from './api/bargain.ts'
import { endpoints as book } from './api/book.ts'
import { endpoints as cards } from './api/cards.ts'
import { endpoints as applications } from './api/applications.ts'
import { endpoints as cart } from './api/cart.ts'
import { endpoints as catalogue } from './api/catalogue.ts'
import { endpoints as checkout } from './api/checkout.ts'
import { endpoints as counter } from './api/counter.ts'
import { endpoints as coupons } from './api/coupons.ts'
import { endpoints as design } from './api/design.ts'
import { endpoints as favorites } from './api/favorites.ts'
import { endpoints as fxhb } from './api/fxhb.ts'
import { endpoints as goods } from './api/goods.ts'
import { endpoints as merchants } from './api/merchants.ts'
import { endpoints as groupOrders } from './api/group-orders.ts'
import { endpoints as groups } from './api/groups.ts'
import { endpoints as integral } from './api/integral.ts'
import { endpoints as lottery } from './api/lottery.ts'
import { endpoints as miaosha } from './api/miaosha.ts'
import { endpoints as miaoshaOrders } from './api/miaosha-orders.ts'
import { endpoints as orders } from './api/orders.ts'
import { endpoints as pointsOrders } from './api/points-orders.ts'
import { endpoints as pond } from './api/pond.ts'
import { endpoints as prizeOrders } from './api/prize-orders.ts'
import { endpoints as quick } from './api/quick.ts'
import { endpoints as scratch } from './api/scratch.ts'
import { endpoints as share } from './api/share.ts'
import { endpoints as reading } from './api/reading.ts'
import { endpoints as shops } from './api/shops.ts'
import { endpoints as step } from './api/step.ts'
import { endpoints as store } from './api/store.ts'
import { endpoints as wallet } from './api/wallet.ts'
import { workOnReturns } from './after-sales.ts'
import { workOnGroups } from './groups.ts'
import { workOnOrders } from './order-book.ts'
import { endpoints as payments } from './payments.ts'
import { seenAt } from './qr-code.ts'
import { untidy } from './untidy.ts'

export { drawPoster } from './share-poster.ts'
export { findUpload } from './uploads.ts'

/**
 * Keys are routes without the leading "api/", such as "order/revoke". If two modules define the
 * same route, the one spread later wins.
 */
const endpoints: Endpoints = {
  ...account,
  ...addresses,
  ...afterOrder,
  ...bargain,
  ...book,
  ...cards,
  ...applications,
  ...cart,
  ...catalogue,
  ...checkout,
  ...counter,
  ...coupons,
  ...design,
  ...favorites,
  ...fxhb,
  ...goods,
  ...groupOrders,
  ...groups,
  ...merchants,
  ...miaosha,
  ...miaoshaOrders,
  ...integral,
  ...lottery,
  ...orders,
  ...payments,
  ...pointsOrders,
  ...pond,
  ...prizeOrders,
  ...quick,
  ...scratch,
  ...reading,
  ...share,
  ...shops,
  ...step,
  ...store,
  ...wallet,
}

/** The sample shop: answers like the operator's server. Has the form of `fetch`. */
export async function shop(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const request = new Request(input, init)
  // Only a POST body is read, and it must be a form: formData() rejects for other content such as
  // JSON, and the whole call fails with it.
  const body = request.method === 'POST' ? [...await request.formData()] : []
  // The body comes after the query, so where both carry the same name, the body's value is the one
  // kept in the fields.
  const entries = [...new URL(request.url).searchParams, ...body]
  const fields = Object.fromEntries(entries.filter(([, value]) => typeof value === 'string')) as Fields
  // Files keep their order but lose their field names, so an endpoint can tell them apart only by
  // position.
  const files = entries.map(([, value]) => value).filter(value => typeof value !== 'string')
  seenAt(request.url)
  // No timer is started here; what has fallen due is dealt with when a request arrives. It has to
  // come before the endpoint, or the answer would show a state that is already out of date.
  workOnGroups()
  workOnOrders()
  workOnReturns()
  // Only the lookup uses the shortened route; fields.r keeps its prefix.
  const route = fields.r?.replace(/^api\//, '') ?? ''
  if (route && !endpoints[route]) console.error(`The sample shop has no endpoint "${route}": a module of demo/api/ should answer for it`)
  // An unknown route is refused through the same path, so it gets the same delays and disorder as
  // a real answer.
  return untidy(endpoints[route] ?? (() => refuse('这家店还没有这项服务')), fields, files)
}
