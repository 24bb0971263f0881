import { centsOf, isOn, listOf, numberOf, yuan, type Figure, type Flag, type List } from '@/core/values'

/** One line of the cart. The server's record goes back to it with the shopper's changes. */
export interface CartItem {
  cart_id: Figure
  goods_id?: Figure
  goods_pic?: string
  goods_name?: string
  attr_list?: List<{ attr_group_name?: string, attr_name?: string }>
  unitPrice?: Figure
  num?: Figure
  max_num?: Figure | null
  price?: Figure
  disabled?: boolean
  checked?: boolean
}

/** What a merchant has in the cart. */
export interface CartGroup { id: Figure, name?: string, list: CartItem[] }

export interface Cart { cart_list: CartItem[], mch_list: CartGroup[] }

type SentItem = Omit<CartItem, 'disabled' | 'checked'> & { disabled?: Flag, checked?: Flag }
type SentGroup = Omit<CartGroup, 'list'> & { list?: List<SentItem> }
export interface SentCart { list?: List<SentItem>, mch_list?: List<SentGroup> }

/** What can't be bought any more comes unticked. */
const readLines = (list: List<SentItem> | undefined): CartItem[] => listOf(list).map(item => {
  const disabled = isOn(item.disabled)
  return { ...item, disabled, checked: isOn(item.checked) && !disabled }
})

export const readCart = ({ list, mch_list }: SentCart): Cart => ({
  cart_list: readLines(list),
  mch_list: listOf(mch_list).map(group => ({ ...group, list: readLines(group.list) })),
})

/** The quantities and ticks of a cart, by line. */
export type Choices = Record<string, Pick<CartItem, 'num' | 'checked'>>

/** The whole cart: the shop's own lines first. */
export const allLines = ({ cart_list, mch_list }: Cart): CartItem[] => [...cart_list, ...mch_list.flatMap(({ list }) => list)]

export const choicesOf = (cart: Cart): Choices =>
  Object.fromEntries(allLines(cart).map(({ cart_id, num, checked }) => [cart_id, { num, checked }]))

/** Whether the shopper has changed something since. */
export const isChanged = (cart: Cart, since: Choices): boolean =>
  allLines(cart).some(({ cart_id, num, checked }) => num !== since[cart_id]?.num || checked !== since[cart_id]?.checked)

/**
 * Brings what the shopper has changed into a cart that has just arrived. `known` is what the server had told before, `sent` are saves
 * that it may have got since: a number that is one of theirs has their changes in it. Many servers keep no ticks: theirs count only for
 * lines that are new here, and never for what is to be deleted. Returns what the server knows now; a tick that it has been told needs no
 * telling again, whatever it has made of it.
 */
export function keepOwn(arrived: Cart, own: Choices, known: Choices, sent: Choices[], editing: boolean): Choices {
  const knows = choicesOf(arrived)
  for (const item of allLines(arrived)) {
    const of = (choices: Choices) => choices[item.cart_id]
    const mine = of(own)
    const told = of(sent.find(save => Number(of(save)?.num) === Number(item.num)) ?? known)
    const more = Number(mine?.num) - Number(told?.num)
    for (let left = Math.abs(more); left > 0 && step(item, more > 0 ? 1 : -1); left--);
    if (editing || mine) item.checked = Boolean(mine?.checked) && (editing || !item.disabled)
    if (mine && mine.checked === of(known)?.checked) knows[item.cart_id]!.checked = item.checked
  }
  return knows
}

export const without = ({ cart_list, mch_list }: Cart, ids: Figure[]): Cart => {
  const rest = (list: CartItem[]) => list.filter(({ cart_id }) => !ids.includes(cart_id))
  return {
    cart_list: rest(cart_list),
    mch_list: mch_list.map(group => ({ ...group, list: rest(group.list) })).filter(({ list }) => list.length),
  }
}

export const checkedLines = (cart: Cart): CartItem[] => allLines(cart).filter(({ checked }) => checked)

/** What can't be bought any more can only be ticked to be deleted. */
const tickable = (list: CartItem[], editing: boolean): CartItem[] => list.filter(({ disabled }) => editing || !disabled)

export function isAllChecked(list: CartItem[], editing: boolean): boolean {
  const lines = tickable(list, editing)
  return lines.length > 0 && lines.every(({ checked }) => checked)
}

/** The box over several lines: unticks them when all are ticked, and ticks them otherwise. */
export function checkAll(list: CartItem[], editing: boolean): void {
  const checked = !isAllChecked(list, editing)
  for (const item of tickable(list, editing)) item.checked = checked
}

/** What the ticked lines cost, with two decimals. */
export const totalOf = (cart: Cart): string =>
  yuan(checkedLines(cart).reduce((sum, { price }) => sum + centsOf(price), 0))

export const isLeast = ({ num }: CartItem): boolean => Number(num) <= 1
export const isMost = ({ num, max_num }: CartItem): boolean => Number(num) >= Number(max_num ?? Infinity)
export const isShort = ({ num, max_num }: CartItem): boolean => Number(num) > Number(max_num ?? Infinity)

function setNumber(item: CartItem, num: number): void {
  item.num = num
  item.price = num * numberOf(item.unitPrice)
}

/** Takes one more or one less, within what can be bought. Tells whether that was possible. */
export function step(item: CartItem, by: 1 | -1): boolean {
  if (by > 0 ? isMost(item) : isLeast(item)) return false
  setNumber(item, Number(item.num ?? 0) + by)
  return true
}

interface HandOff { mch_id: Figure, goods_list: { cart_id: Figure }[] }

/** The ticked lines as the checkout wants them: one entry for each seller. */
export function handOff({ cart_list, mch_list }: Cart): HandOff[] {
  const sellers = [{ id: 0, list: cart_list }, ...mch_list]
  return sellers.map(({ id, list }) => ({
    mch_id: id,
    goods_list: list.filter(({ checked }) => checked).map(({ cart_id }) => ({ cart_id })),
  })).filter(({ goods_list }) => goods_list.length)
}
