/** A category as the server lists it: two levels, the second in `list`. */
export interface Category {
  id: number | string
  name?: string
  pic_url?: string
  big_pic_url?: string
  advert_pic?: string
  advert_url?: string
  list?: Category[]
}

declare module '@/platform/storage' {
  /** The categories, shown before the server has answered. */
  interface Stored { CAT_LIST: Category[] }
}

/** How the page shows the categories. The operator chooses one of the first six. */
export const layouts = { pictures: 1, columnOfPictures: 2, icons: 3, columnOfIcons: 4, tabs: 5, columnOfGoods: 6, /** Opened for one category. */ single: -1 } as const

export const same = (one: { id: number | string } | undefined, id: unknown): boolean => one !== undefined && String(one.id) === String(id)
