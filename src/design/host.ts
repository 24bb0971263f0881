import type { Component } from 'vue'
import type { GoodsAnswer } from '@/buying/goods/records'
import type { Figure } from '@/core/values'
import { usePage, type Page } from '@/platform/page'
import type { DesignBlock, ModuleDesign } from './records'

/** The page that shows a design, as its blocks see it. */
export interface BlockHost extends Page {
  /** Whether there is a design to show: the first one is on its way, has come, or can't be had. */
  arrival: 'waiting' | 'here' | 'failed'
  /** The design's blocks; without any list of them, its modules show. */
  template: DesignBlock[] | null
  design: ModuleDesign
  /** The notice that shows in full, -1 for none. */
  show_notice: number
  /** The name of the video that plays, -1 for none. */
  play: Figure
  /** What sells a goods over the page: its code comes with the first tap. */
  sale: { window: Component, answer: GoodsAnswer } | null

  loadData(): void
  showNotice(template_index: number): void
  closeNotice(): void
  closeActModal(): void
  playVideo(name: Figure): void
  fullscreenchange(fullScreen: boolean): void
  /** Receives a coupon and marks it in every block that shows it. */
  receive(coupon_id: Figure): void
  /** Shows another category of a block, named by its place in the block's list. */
  catBind(cat_index: number, template_index: number): void
}

/** The page that a block stands on. */
export const useHost = (): BlockHost => usePage<BlockHost>('loadData')
