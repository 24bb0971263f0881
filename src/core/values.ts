/** How old servers write things, and how to read them. */

/** A number, or a text that may hold one. */
export type Figure = number | string

const read = (figure: Figure | null | undefined): number => parseFloat(String(figure).replace(/[￥¥,\s]/g, ''))

/** The number that a figure begins with, as in "1,299.00", "￥12" and "99.00起". Where there is none it is 0. */
export const numberOf = (figure: Figure | null | undefined): number => read(figure) || 0

/** The number that a figure begins with, and nothing where nobody has told one. */
export const figureOf = (figure: Figure | null | undefined): number | undefined => {
  const value = read(figure)
  return Number.isNaN(value) ? undefined : value
}

/** Whether a price says that nothing is to pay. One that is missing or in words says nothing. */
export const isFree = (price: Figure | null | undefined, most = 0): boolean => read(price) <= most

/** What stands in place of a price that is told on request. */
export const wordsFor = (price: Figure | null | undefined): Figure => !price || isFree(price) ? '价格面议' : price

/** Whether there is none of something, as where an answer leaves out the count. */
export const isNone = (figure: Figure | null | undefined): boolean => numberOf(figure) <= 0

/** An amount of money in cents. Amounts are added in cents. */
export const centsOf = (amount: Figure | null | undefined): number => Math.round(numberOf(amount) * 100)

/** Cents as a price is written, with two decimals. */
export const yuan = (cents: number): string => (cents / 100).toFixed(2)

/** A price without the "￥" that it may come with. */
export const withoutSign = (price: Figure | null | undefined): string => String(price ?? '').replace(/^[￥¥]\s*/, '')

/** A price where the words around it say that it is money, as "元" does. What nobody has told reads "--". */
export const bareAmount = (price: Figure | null | undefined): string => withoutSign(price) || '--'

export const yuanSign = '￥'

/** A price with its sign, which servers write now and then themselves. Without a price there is no sign. */
export const withSign = (price: Figure | null | undefined, sign = yuanSign): string => withoutSign(price) && sign + withoutSign(price)

/** The price for a group has the narrow sign, since it stands on buttons and labels. */
export const withNarrowSign = (price: Figure | null | undefined): string => withSign(price, '¥')

/** Whether two ids are the same: one answer writes them as numbers, another one as texts. */
export const isSame = (one: Figure | undefined, other: Figure | undefined): boolean => String(one) === String(other)

/** Tells one set of ids from another, whatever their order. */
export const keyOf = (ids: unknown[]): string => ids.map(Number).sort((one, other) => one - other).join()

/** A flag: 1 and "1", sometimes true. */
export type Flag = number | string | boolean | null

export const isOn = (flag: Flag | undefined): boolean => Number(flag) === 1 || flag === 'true'

/** Whether a field is set. Many servers leave out what is 0, empty or false. */
export const isSet = (field: Flag | undefined): boolean => Boolean(field) && !isOff(field)

/** Whether a flag says no, where leaving it out means something else. */
export const isOff = (flag: Flag | undefined): boolean => ['0', 'false'].includes(String(flag))

/** A list. One that has gaps arrives as a record, an empty one as anything. */
export type List<Item> = Item[] | Record<string, Item | null> | string | null

/** The entries of a list that are there, with their places. */
export const placesOf = <Item>(list: List<Item> | undefined): [place: number, item: Item][] =>
  Object.entries(typeof list === 'object' && list ? list : []).flatMap(([place, item]) =>
    item === null || item === undefined ? [] : [[Number(place), item]])

/** The entries of a list that are there. */
export const listOf = <Item>(list: List<Item> | undefined): Item[] => placesOf(list).map(([, item]) => item)

/** A record that holds something. Many servers write an empty list where there is none. */
export const recordOf = <Fields extends object>(record: Fields | unknown[] | Flag | undefined): Fields | undefined =>
  typeof record === 'object' && record && !Array.isArray(record) && Object.keys(record).length ? record : undefined

/** The fields of a record that are there. */
export const fieldsOf = <Fields extends object>(record: { [Name in keyof Fields]?: Fields[Name] | null }): Partial<Fields> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined)) as Partial<Fields>

/** Sums and counts of an answer. Over nothing many servers send null or leave them out; they are what is given here, then. */
export const sumsOf = <Sums extends object>(answer: { [Name in keyof Sums]?: Sums[Name] | null } | null | undefined, none: Sums): Sums =>
  ({ ...none, ...Object.fromEntries(Object.entries(answer ?? {}).filter(([, sum]) => (sum ?? '') !== '')) })
