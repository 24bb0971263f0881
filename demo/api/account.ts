import { randomInt, randomUUID } from 'node:crypto'
import client from '../../package.json' with { type: 'json' }
import { forShopper, ok, picture, refuse, type Endpoints, type Fields } from '../answers.ts'
import { shareSetting } from '../data/distribution.ts'
import { levelName } from '../data/levels.ts'
import { applicationOf } from '../distribution.ts'
import { ordersOf, state } from '../order-book.ts'
import { addShopper, closeSession, findShopper, inviteCode, openSession, shopperOf, shoppers, type Shopper } from '../shoppers.ts'

/** The codes that have been sent, by phone number; each is good for ten minutes. */
const codes = new Map<string, { code: string, until: number }>()

function sendCode(phone = ''): ReturnType<Endpoints[string]> {
  if (!/^1\d{10}$/.test(phone)) return refuse('手机号不正确')
  const sent = codes.get(phone)
  if (sent && sent.until - Date.now() > 9 * 60_000) return refuse('验证码已发送，请一分钟后再试')
  const code = String(randomInt(1000, 10_000))
  codes.set(phone, { code, until: Date.now() + 10 * 60_000 })
  console.log(`短信验证码 ${code}（发往 ${phone}）`)
  return ok()
}

/** What is wrong with a code, if anything. A good one is used up. */
function wrongCode(phone = '', code = ''): string | undefined {
  const sent = codes.get(phone)
  if (!sent || sent.code !== code) return '验证码不正确'
  codes.delete(phone)
  if (sent.until < Date.now()) return '验证码已过期，请重新获取'
}

/** The WeChat account that the sample shop lends to browsers. */
const openId = 'wx-guest'
const loginCodes = new Set<string>()

/** Joins an identity from outside with an account. */
const join = (shopper: Shopper, { openId }: Fields) => {
  if (openId) shopper.openid = openId
  return openSession(shopper)
}

/** Shoppers who have bound the shop's official account in WeChat. */
const followers = new Set<Shopper>()

const label = (text: string, icon: string) => ({ text, icon: picture(`menu/${icon}.svg`) })
const entry = (name: string, icon: string, url: string, more: object = {}) =>
  ({ id: '', name, icon: picture(`menu/${icon}.svg`), url, open_type: 'navigator', ...more })

const menus = [
  entry('会员中心', 'member', '/pages/member/member'),
  entry('我的优惠券', 'coupon', '/pages/coupon/coupon'),
  entry('我的卡券', 'card', '/pages/card/card'),
  entry('我的收藏', 'favorite', '/pages/favorite/favorite'),
  entry('收货地址', 'address', '/pages/address/address', { id: 'address' }),
  entry('分销中心', 'share', '/pages/share/index', { id: 'fenxiao', name_1: '成为分销商' }),
  entry('我的拼团', 'group', '/pt/order/order'),
  entry('秒杀订单', 'flash-sale', '/miaosha/order/order'),
  entry('我的预约', 'booking', '/book/order/order'),
  entry('积分订单', 'points', '/pages/integral-mall/order/order'),
  entry('领券中心', 'gift', '/pages/coupon-list/coupon-list'),
  entry('我的砍价', 'bargain', '/bargain/order-list/order-list'),
  entry('刮刮乐', 'scratch', '/scratch/index/index'),
  entry('幸运抽奖', 'pond', '/pond/pond/pond'),
  entry('步数换礼', 'step', '/step/index/index'),
  entry('0元抽奖', 'lottery', '/lottery/index/index'),
  entry('拆红包', 'red-packet', '/pages/fxhb/open/open'),
  entry('绑定手机', 'phone', '/pages/bangding/bangding'),
  entry('我的店铺', 'merchant', '/mch/m/myshop/myshop'),
  entry('生活专题', 'topic', '/pages/topic-list/topic-list'),
  entry('视频专区', 'video', '/pages/video/video-list'),
  entry('附近门店', 'store', '/pages/shop/shop'),
  entry('服务中心', 'help', '/pages/article-list/article-list'),
  entry('在线客服', 'service', '', { open_type: 'contact' }),
  entry('联系我们', 'feedback', '', { open_type: 'tel', tel: '400-820-6677' }),
  entry('更换微信', 'wechat', '', { id: 'update_wechat' }),
  entry('绑定公众号', 'qrcode', '/pages/web/authorization/authorization'),
  entry('检查更新', 'new', '', { id: 'update' }),
  entry('清除缓存', 'settings', '', { open_type: 'no_navigator' }),
]

const centre = (shopper: Shopper) => {
  const count = (wanted: number) => ordersOf(shopper).filter(order => order.state === wanted).length
  const { id, nickname, avatar_url, money, integral, openid, binding, level } = shopper
  return {
    user_info: {
      id, nickname, avatar_url, money: money.toFixed(2), integral, openid, binding, is_distributor: applicationOf(shopper),
      level, level_name: levelName(level),
    },
    order_count: { status_0: count(state.unpaid), status_1: count(state.paid), status_2: count(state.sent) },
    orders: {
      status_0: label('待付款', 'order-unpaid'), status_1: label('待发货', 'order-unsent'), status_2: label('待收货', 'order-unreceived'),
      status_3: label('已完成', 'order-comment'), status_4: label('售后', 'order-refund'),
    },
    wallet: { is_wallet: 1, re: 1, is_menu: 1 },
    wallets: { status_0: label('积分', 'points'), status_1: label('余额', 'balance'), status_2: label('我的钱包', 'recharge') },
    setting: { is_order: 1, is_rent: 0 },
    style: { top: 0, menu: 1 },
    menus,
    share_setting: shareSetting,
    permission_list: ['integralmall', 'coupon', 'share'],
    copyright: { text: 'Tessamo 生活馆 · 用心过日子', icon: '' },
    user_center_bg: picture('ui/user/center_bg.svg'),
  }
}

export const endpoints: Endpoints = {
  'sample/login': () => {
    const code = randomUUID()
    loginCodes.add(code)
    return ok(code)
  },
  'passport/login': ({ code = '', access_token, referrer_id }) => {
    if (!loginCodes.delete(code)) return refuse('微信登录已过期，请重试')
    const user = shopperOf(access_token) ?? shoppers.find(({ openid }) => openid === openId)
    if (user) return ok(openSession(user))
    const referrer = shoppers.find(({ id }) => String(id) === referrer_id)
    return {
      code: 3, msg: '请先注册',
      data: {
        openId, is_username: 0, is_ver_code: 1,
        referrer_id: referrer?.id ?? 0, referrer_name: referrer?.nickname ?? '', referrer_no: '',
      },
    }
  },
  'user/login': ({ username, password, ...fields }) => {
    const user = findShopper(username)
    return user && user.password === password ? ok(join(user, fields)) : refuse('用户名或密码不正确')
  },
  'user/logout': ({ access_token }) => { closeSession(access_token); return ok() },
  'user/user-hand-binding': ({ content }) => sendCode(content),
  'user/sms-setting': () => ok(),
  'user/user-reg': ({ phone = '', password = '', phone_code, user_name = '', referrer_no, referrer_id, ...fields }) => {
    if (findShopper(phone)) return refuse('这个手机号已经注册过了')
    if (user_name && findShopper(user_name)) return refuse('这个用户名已经有人用了')
    const wrong = wrongCode(phone, phone_code)
    if (wrong) return refuse(wrong)
    const parent = shoppers.find(shopper => referrer_no ? inviteCode(shopper) === referrer_no : String(shopper.id) === referrer_id)?.id ?? 0
    const added = addShopper({ phone, password, username: user_name, nickname: user_name, binding: phone, parent })
    return ok(join(added, fields), '注册成功')
  },
  'user/forget': ({ phone, password = '', phone_code }) => {
    const user = findShopper(phone)
    if (!user) return refuse('这个手机号还没有注册')
    const wrong = wrongCode(phone, phone_code)
    if (wrong) return refuse(wrong)
    user.password = password
    return ok(null, '密码已重置')
  },
  'user/user-empower': forShopper((shopper, { phone = '', phone_code }) => {
    if ((findShopper(phone) ?? shopper) !== shopper) return refuse('这个手机号已经有人用了')
    const wrong = wrongCode(phone, phone_code)
    if (wrong) return refuse(wrong)
    shopper.phone = shopper.binding = phone
    return ok(null, '绑定成功')
  }),
  'user/index': forShopper(shopper => ok(centre(shopper))),
  'user/binding-wechat': forShopper(() => ok()),
  'user/un-binding-wechat': forShopper(() => ok()),
  'user/check-bind': forShopper(shopper => ok({
    is_bind: followers.has(shopper) ? 1 : 2,
    app: { title: 'Tessamo 生活馆', app_logo: picture('logo.webp') },
  })),
  'user/authorization-bind': forShopper(shopper => {
    followers.add(shopper)
    return ok({ bind_url: '/web/pages/official-account.html' })
  }),
  'user/web-login': forShopper((_, { token }) => token ? ok(null, '登录成功') : refuse('二维码已失效，请刷新后重新扫描')),
  'default/update-app': () =>
    ok({ update_version: client.version, in_audit: '', ios_pkg_url: '', android_pkg_url: '', content: '' }),
}
