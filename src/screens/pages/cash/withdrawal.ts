import { isUnclear, typedNumber, typedText, unclearAmount } from '@/core/typed'
import { centsOf, yuan, type Figure } from '@/core/values'

/** Where money can go; `plain` ways need no account. */
export type Way = 'wechat' | 'alipay' | 'bank' | 'plain'

export interface Method { id: Figure, name?: string, icon?: string }

/** The account that the money goes to: its holder, its number and the bank. */
export interface Account { name: string, mobile: string, bank_name: string }
export const noAccount: Account = { name: '', mobile: '', bank_name: '' }
/** The account of the last withdrawal, which holds for its method alone. */
export type LastAccount = Partial<Account> & { type?: Figure }

interface Field { name: keyof Account, label: string, placeholder: string }

const holder = (label: string): Field => ({ name: 'name', label, placeholder: '请输入正确的姓名' })
const number = (kind: string): Field => ({ name: 'mobile', label: '账号', placeholder: `请输入正确${kind}账号` })

export const accountFields: Record<Way, Field[]> = {
  wechat: [holder('姓名'), number('微信')],
  alipay: [holder('姓名'), number('支付宝')],
  bank: [holder('开户人'), { name: 'bank_name', label: '开户行', placeholder: '请输入正确的银行名称' }, number('银行卡')],
  plain: [],
}

export interface Wish {
  /** As it was typed. */
  cash: string
  most: Figure
  least?: Figure
  /** None for a method that the client doesn't know. */
  way?: Way
  account: Account
}

/** What keeps a withdrawal from being asked for, if anything. */
export function complaint({ cash, most, least, way, account }: Wish): string | undefined {
  const cents = centsOf(typedNumber(cash))
  if (isUnclear(cash)) return unclearAmount
  if (!cents) return '请输入提现金额'
  if (cents > centsOf(most)) return `提现金额不能超过${most}元`
  if (cents < Math.max(0, centsOf(least))) return `提现金额不能低于${least || 0}元`
  if (!way) return '请选择提现方式'
  const asked = (name: keyof Account) => accountFields[way].some(field => field.name === name)
  if (asked('name') && !account.name.trim()) return '姓名不能为空'
  if (asked('mobile') && !account.mobile.trim()) return '账号不能为空'
  if (asked('bank_name') && !account.bank_name.trim()) return '开户行不能为空'
}

/** What the server is told: an amount without needless decimals, and nothing of an account that the way doesn't need. */
export function order({ cash, way = 'plain', account }: Wish): Account & { cash: number } {
  const needed = accountFields[way].map(({ name }) => [name, typedText(account[name])])
  return { ...noAccount, ...Object.fromEntries(needed), cash: Number(yuan(centsOf(typedNumber(cash)))) }
}
