import { randomUUID } from 'node:crypto'

/** Somebody with an account in the sample shop. */
export interface Shopper {
  id: number
  username: string
  phone: string
  password: string
  nickname: string
  avatar_url: string
  money: number
  integral: number
  openid: string
  binding: string
  /** 1: a distributor, 2: the shop looks at the application. */
  is_distributor: number
  applied?: Date
  /** Who brought the shopper; 0 is nobody. */
  parent: number
  joined: Date
  /** The member level; -1 is none. */
  level: number
  /** Works in the shop and takes codes that shoppers hold out. */
  is_clerk?: boolean
}

const shopper = (id: number, more: Partial<Shopper>): Shopper => ({
  id, username: '', phone: '', password: '123456', nickname: '', avatar_url: `/web/pictures/people/${id % 12 || 12}.webp`,
  money: 0, integral: 0, openid: 'wx-' + id, binding: '', is_distributor: 0, parent: 0, joined: new Date(), level: -1, ...more,
})

export const shoppers: Shopper[] = [
  shopper(1, {
    username: 'lin', phone: '13800000001', nickname: '林小满', binding: '13800000001',
    money: 888.6, integral: 3260, level: 1, is_distributor: 1, parent: 3, joined: new Date(Date.now() - 420 * 86_400_000),
  }),
  shopper(2, { username: 'new', phone: '13800000002', nickname: '新朋友' }),
  shopper(3, {
    username: 'gao', phone: '13816620417', nickname: '高远山', binding: '13816620417', avatar_url: '/web/pictures/people/9.webp',
    is_distributor: 1,
  }),
  shopper(4, { username: 'clerk', phone: '13800000004', nickname: '店员小周', is_clerk: true }),
]

/** Who is logged in, by token. It outlives this module, which the development server loads again whenever code is saved. */
const sessions = (globalThis as { sampleSessions?: Map<string, Shopper['id']> }).sampleSessions ??= new Map()

export const shopperOf = (token: string | undefined): Shopper | undefined => {
  const found = sessions.get(token ?? '')
  return shoppers.find(({ id }) => id === found)
}

export const findShopper = (name: string | undefined): Shopper | undefined =>
  shoppers.find(({ username, phone }) => name && (username === name || phone === name))

export function addShopper(more: Partial<Shopper>): Shopper {
  const added = shopper(shoppers.length + 1, more)
  shoppers.push(added)
  return added
}

/** With it a shopper brings others. */
export const inviteCode = ({ id }: Shopper): string => String(810_000 + id)

/** The user record that a login answers with. */
export function openSession(user: Shopper) {
  const access_token = randomUUID().replaceAll('-', '')
  sessions.set(access_token, user.id)
  const { id, nickname, avatar_url, money, integral, openid, binding, is_distributor, level } = user
  const parent = shoppers.find(({ id }) => id === user.parent)?.nickname ?? ''
  return {
    id, access_token, nickname, avatar_url, money: money.toFixed(2), integral, openid, binding,
    parent, ref_code: inviteCode(user), is_distributor, level, g_id: 'gh_tessamo',
  }
}

export const closeSession = (token: string | undefined): boolean => sessions.delete(token ?? '')
