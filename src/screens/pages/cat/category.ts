import { listOf, type Figure, type List } from '@/core/values'

export interface Category {
  id: Figure
  name?: string
  pic_url?: string
  big_pic_url?: string
  advert_pic?: string
  advert_url?: string
  /** What a category of the first level divides into. */
  list?: Category[]
}

type SentCategory = Omit<Category, 'list'> & { list?: List<Category> }
export interface SentCategories { list?: List<SentCategory> }

/** The categories as the server lists them, in two levels. */
export const readCategories = ({ list }: SentCategories): Category[] =>
  listOf(list).map(category => ({ ...category, list: listOf(category.list) }))

declare module '@/platform/storage' {
  /** The categories, shown before the server has answered. */
  interface Stored { CAT_LIST: List<SentCategory> }
}

/** How the page shows the categories. The operator chooses one of the first six. */
export const layouts = {
  pictures: 1, columnOfPictures: 2, icons: 3, columnOfIcons: 4, tabs: 5, columnOfGoods: 6,
  /** Opened for one category. */
  single: -1,
} as const
