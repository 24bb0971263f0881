/*
 * Lets a shopper apply to open a shop, reports how the application stands, and saves later changes
 * to the shop. Both forms go through the same reading step, which gives back either complete facts
 * or a sentence of complaint. Applications wait in a map in memory, keyed by shopper id.
 * Submitting one opens no shop: that happens when the shopper asks for the state of the
 * application after the waiting time, so a plain read can add a merchant.
 */
import { forShopper, ok, refuse, type Endpoints, type Fields } from '../answers.ts'
import { findRegion, type Region } from '../data/districts.ts'
import { merchants, shopOf, trades, type Merchant } from '../data/merchants.ts'
import type { Shopper } from '../shoppers.ts'

/** How shoppers become merchants, and what merchants change about their shops. */

type Facts = Pick<Merchant, 'realname' | 'tel' | 'name' | 'region' | 'address' | 'trade' | 'service_tel'>

interface Application extends Facts { sent: Date, /** Why the mall said no. */ refusal?: string }

const shanghai: Region = findRegion('上海市', '上海市', '静安区')!

/**
 * Shopper 1 starts with an application sent three days ago and refused. Because it carries a
 * refusal, this shopper may submit again at once.
 */
const applications = new Map<number, Application>([[1, {
  realname: '林小满', tel: '13800000001', name: 'Tessamo 小满的陶器店', region: shanghai, address: '愚园路 172 弄 9 号', trade: 5,
  service_tel: '13800000001', sent: new Date(Date.now() - 3 * 86_400_000),
  refusal: '店铺名称里不能有“Tessamo”，会让顾客以为是平台自营。换一个名称后可以重新提交。',
}]])

/** A field that a form left empty or filled with nonsense, in the words of the shop. */
function complaint({ realname, tel, name, address, service_tel }: Fields, region: Region | undefined, trade: unknown): string | undefined {
  // The checks run one by one and the first that fails gives the message, so a form with several
  // gaps reports one at a time. Falling through to the end returns undefined, which means nothing
  // is wrong.
  if (!realname?.trim()) return '请填写联系人'
  // A 1 followed by exactly ten digits; spaces or a country code fail.
  if (!/^1\d{10}$/.test(tel ?? '')) return '联系电话不正确'
  if (!name?.trim()) return '请填写店铺名称'
  if (!region) return '请选择所在地区'
  if (!address?.trim()) return '请填写详细地址'
  if (!trade) return '请选择所售类目'
  if (!service_tel?.trim()) return '请填写客服电话'
}

/** What a form says, or what is wrong with it. */
function read(fields: Fields): Facts | string {
  const region = findRegion(fields.province_id, fields.city_id, fields.district_id)
  // Form values are text, so the numeric ids are turned into strings to compare.
  const trade = trades.find(({ id }) => String(id) === fields.mch_common_cat_id)?.id
  const { realname = '', tel = '', name = '', address = '', service_tel = '' } = fields
  // The record is built only when there is no complaint, which is why `region!` and `trade!` hold
  // here. The name is trimmed because it is later compared letter by letter with the names of
  // other shops.
  return complaint(fields, region, trade) ?? { realname, tel, name: name.trim(), region: region!, address, trade: trade!, service_tel }
}

/**
 * Turns facts back into the field names that `read` takes, with the region flattened into its
 * three ids. The trade must be one of `trades`, or looking up its name throws.
 */
const written = ({ realname, tel, name, region, address, trade, service_tel }: Facts) => ({
  realname, tel, name, address, service_tel, mch_common_cat_id: trade, mch_common_cat_name: trades.find(({ id }) => id === trade)!.name,
  province_id: region.province.id, city_id: region.city.id, district_id: region.district.id,
})

const minute = 60_000

/** The mall decides a minute after it was asked. */
function review(shopper: Shopper, application: Application) {
  // A refusal comes before the clock, so a refused application opens no shop however old it grows.
  if (application.refusal) return { review_status: 2, review_status_text: '审核未通过', review_result: application.refusal }
  const since = Date.now() - application.sent.getTime()
  if (since < minute) return { review_status: 0, review_status_text: '审核中', review_result: '' }
  // At 59,999 ms the answer is still pending, at 60,000 ms it is approval. Every later read comes
  // through here too, and the check for an existing shop keeps it from opening a second one.
  if (!shopOf(shopper)) openShop(shopper, application)
  return { review_status: 1, review_status_text: '审核通过', review_result: '欢迎入驻！现在可以上架商品了。' }
}

/**
 * `sent` and `refusal` are taken out so that they don't end up in the merchant's record. The new
 * id is the length of the list plus one, which stays unique as long as no merchant is removed.
 */
function openShop({ id: owner, avatar_url: logo }: Shopper, { sent: _, refusal: __, ...facts }: Application): void {
  merchants.push({
    ...facts, id: merchants.length + 1, owner, logo, header_bg: '', wechat_name: '', latitude: '0', longitude: '0',
    main_content: '', summary: '', shelves: {},
  })
}

const entry_rules = `一、入驻条件
1. 店主年满 18 周岁，所填信息真实有效。
2. 所售商品来源合法，生鲜食品须有检验证明。

二、经营规则
1. 付款后 48 小时内发货，超时按订单金额的 5% 赔付顾客。
2. 支持 7 天无理由退换，生鲜商品坏果包赔。
3. 不得在商品页和聊天中引导顾客到别处付款。

三、费用与结算
1. 平台收取成交金额的 5% 作为技术服务费，没有其他费用。
2. 顾客确认收货后第 7 天结算，可以随时提现。

四、违规处理
售假、刷单、泄露顾客信息的店铺，平台有权立即关闭并扣除保证金。`

export const endpoints: Endpoints = {
  'mch/apply': forShopper(shopper => {
    const shop = shopOf(shopper)
    // An owner without a stored application counts as having applied in 1970, so `review` reports
    // approval straight away.
    const application = applications.get(shopper.id) ?? (shop && { ...shop, sent: new Date(0) })
    return ok({
      apply: application ? { ...written(application), ...review(shopper, application) } : null,
      mch_common_cat_list: trades, entry_rules,
    })
  }),
  'mch/apply-submit': forShopper((shopper, fields) => {
    const before = applications.get(shopper.id)
    // Pending and approved applications block a new one; a refused one doesn't.
    if (shopOf(shopper) || (before && !before.refusal)) return refuse('您已经提交过申请了')
    const facts = read(fields)
    if (typeof facts === 'string') return refuse(facts)
    if (/tessamo/i.test(facts.name) || merchants.some(({ name }) => name === facts.name)) return refuse('这个店铺名称不能用，请换一个')
    // Replaces the refused application, which drops its refusal and starts the minute again.
    applications.set(shopper.id, { ...facts, sent: new Date() })
    return ok(null, '申请已提交')
  }),
  'mch/user/setting': forShopper(shopper => {
    const shop = shopOf(shopper)
    if (!shop) return refuse('您还没有店铺')
    const { logo, header_bg, wechat_name } = shop
    return ok({ mch: { ...written(shop), wechat_name, logo, header_bg }, mch_common_cat_list: trades })
  }),
  'mch/user/setting-submit': forShopper((shopper, { logo = '', header_bg = '', ...fields }) => {
    const shop = shopOf(shopper)
    if (!shop) return refuse('您还没有店铺')
    const facts = read(fields)
    if (typeof facts === 'string') return refuse(facts)
    // Changes the shop's record in place. `facts` holds just the fields of the form, so id, owner
    // and shelves stay as they are.
    Object.assign(shop, facts, { logo, header_bg })
    return ok(null, '保存成功')
  }),
}
