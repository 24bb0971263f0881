/** How old servers write things, and how to read them. */

/** A number, or a text that may hold one. */
export type Figure = number | string

/** A flag: 1 and "1", sometimes true. */
export type Flag = number | string | boolean | null

export const isOn = (flag: Flag | undefined): boolean => Number(flag) === 1 || flag === 'true'

/** A list. One that has gaps arrives as a record, an empty one as anything. */
export type List<Item> = Item[] | Record<string, Item | null> | string | null

/** The entries of a list that are there, with their places. */
export const placesOf = <Item>(list: List<Item> | undefined): [place: number, item: Item][] =>
  Object.entries(typeof list === 'object' && list ? list : []).flatMap(([place, item]) =>
    item === null || item === undefined ? [] : [[Number(place), item]])

/** The entries of a list that are there. */
export const listOf = <Item>(list: List<Item> | undefined): Item[] => placesOf(list).map(([, item]) => item)

/** The fields of a record that are there: null counts as missing. */
export const fieldsOf = <Fields extends object>(record: { [Name in keyof Fields]?: Fields[Name] | null }): Partial<Fields> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as Partial<Fields>
