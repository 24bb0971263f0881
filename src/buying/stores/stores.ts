import type { PickupStore } from '@/buying/checkout/records'
import { loadMore, pagedList, reload } from '@/core/paged-list'
import { type Figure, type List } from '@/core/values'
import type { Fields } from '@/platform/http'
import { getLocation } from '@/platform/location'
import type { Page } from '@/platform/page'

/** A shop in a street. */
export interface Store extends PickupStore {
  pic_url?: string
  /** From 1 to 5. */
  score?: Figure
  latitude?: Figure
  longitude?: Figure
}

/** What a page that lists stores near the shopper holds. */
export const storeListState = () => ({
  /** Where the shopper is; empty as long as nobody knows. */
  longitude: '' as number | '',
  latitude: '' as number | '',
  locating: false,
  /** What stands in the search field. */
  keyword: '',
  /** What the list was searched for. */
  searched: '',
  list: pagedList<Store>(),
})

export type StoreListPage = Page & ReturnType<typeof storeListState> & {
  /** Where this page's stores come from, and what it tells beside place and word. */
  storeRequest(): { url: string, data?: Fields }
  findStores(): void
  loadStores(title: string): void
  searchStores(): void
}

interface StoresAnswer { list?: List<Store>, page_count?: Figure }

const paging = (page: StoreListPage, title = '') => ({
  request(number: number) {
    const { searched: keyword, longitude, latitude } = page
    const { url, data } = page.storeRequest()
    return {
      url,
      data: { ...data, ...number > 1 && { page: number }, ...keyword && { keyword }, longitude, latitude },
      loading: number === 1 && { title },
      complete: () => { page.refreshing = false },
    }
  },
  items: ({ list }: StoresAnswer) => list,
  pages: ({ page_count }: StoresAnswer) => page_count,
  id: ({ id }: Store) => id,
  question: page.searched,
})

/** What the lists of stores share. A page takes it into its methods and says in `storeRequest` whose stores it shows. */
export const storeList = {
  /** Asks where the shopper is, and then for the stores, the nearest first. They come without an answer, too. */
  findStores(this: StoreListPage): void {
    this.locating = true
    getLocation({
      success: ({ longitude, latitude }) => Object.assign(this, { longitude, latitude }),
      complete: () => {
        this.locating = false
        if (!this.$.isUnmounted) this.loadStores('加载中')
      },
    })
  },

  loadStores(this: StoreListPage, title: string): void {
    reload(this, this.list, paging(this, title))
  },

  loadMoreStores(this: StoreListPage): void {
    if (this.list.page) loadMore(this, this.list, paging(this))
  },

  searchStores(this: StoreListPage): void {
    this.searched = this.keyword.trim()
    this.loadStores('搜索中')
  },

  /** Starts anew, wherever the shopper is by now. */
  refreshStores(this: StoreListPage): void {
    this.keyword = this.searched = ''
    this.findStores()
  },
}
