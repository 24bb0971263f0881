import { reactive } from 'vue'
import type { Callbacks, Result } from './callback'

/** What lies over the screen. The layer that draws it is loaded after the first screen. */
export interface Toast {
  title?: string
  /** Without an icon it is text alone; nothing ticks by itself. */
  icon?: 'success' | 'none'
  image?: string
  position?: 'bottom'
  duration?: number
  /** Runs when the message has gone, unless another one took its place. */
  complete?(): void
}
/** One more button of a question. */
interface Choice { text: string, run(): void }
export interface Modal extends Placed {
  title: string
  content: string
  showCancel: boolean
  confirmText: string
  cancelText: string
  image?: string
  more?: Choice
  since: number
  /** It had its time on the screen before another page covered it. */
  read?: boolean
  answer(confirmed: boolean): void
}
export interface ActionSheet extends Placed { itemList: string[], choose(index: number | undefined): void }

export const feedback = reactive({
  toast: null as Toast | null,
  /** All that runs, the latest last. */
  running: [] as (Placed & Required<Loading>)[],
  modals: [] as Modal[],
  sheets: [] as ActionSheet[],
  /** The page on the screen. Before the first one it is 0. */
  page: 0,

  /** What the screen says of all that runs. */
  get loading(): Required<Loading> | null { return here(this.running).at(-1) ?? null },
})

/** What belongs to the page over which it came up: it waits there while another page shows. Without one it lies over every page. */
interface Placed { id: number, page?: number }

let lastId = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

const placed = (everywhere = false): Placed => ({ id: ++lastId, page: everywhere ? undefined : feedback.page })

/** What lies over the page on the screen. */
export const here = <Item extends Placed>(list: Item[]): Item[] => list.filter(({ page = feedback.page }) => page === feedback.page)

const remove = <Item extends { id: number }>(list: Item[], id: number): boolean => {
  const at = list.findIndex(item => item.id === id)
  if (at >= 0) list.splice(at, 1)
  return at >= 0
}

/**
 * Another page is on the screen. Of what lay over a closed one, questions are over, and so are messages from which the shopper
 * went on to another page. Other messages are still to be read.
 */
export function turnTo(page: number, isOpen: (page: number) => boolean): void {
  const { modals, sheets, running } = feedback
  const onScreen = here(modals)
  for (const modal of onScreen) modal.read = Date.now() - modal.since > 1000
  const isPending = (modal: Modal) => !modal.showCancel && (!modal.read || onScreen.includes(modal))
  for (const left of [...modals, ...sheets, ...running].filter(({ page }) => page !== undefined && !isOpen(page))) {
    if (!left.page || ('showCancel' in left && isPending(left))) left.page = page // before the first page there was none to belong to
    else if ('answer' in left) left.answer(!left.showCancel)
    else if ('choose' in left) left.choose(undefined)
  }
  feedback.page = page
}

/** A short message. One without words leaves an earlier one where it is. */
export function showToast(toast: Toast): void {
  if (!toast.title && toast.icon !== 'success') return toast.complete?.()
  clearTimeout(toastTimer)
  feedback.toast = toast
  toastTimer = setTimeout(() => {
    feedback.toast = null
    toast.complete?.()
  }, toast.duration ?? 2000)
}

export const warningPicture = '/static/images/icon-warning.png'

/** A short message that something is missing or has failed. */
export const warning = (title?: string): void => showToast({ title, image: warningPicture })

/** Says that something runs; a mask takes all taps meanwhile. */
export interface Loading { title?: string, mask?: boolean }

/** Stands over the page until the returned function is called. */
export function showLoading({ title = '', mask = false }: Loading = {}): () => void {
  const sign = { ...placed(), title, mask }
  feedback.running.push(sign)
  return () => void remove(feedback.running, sign.id)
}

export interface ModalOptions extends Callbacks<Result & { confirm: boolean, cancel: boolean }> {
  title?: string
  content?: string | null
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** Stands above the title. */
  image?: string
  more?: Choice
  /** Follows the shopper from page to page until it is answered. */
  everywhere?: boolean
}

/** A question that waits for its answer. Several stand one over the other. */
export function showModal({
  title = '', content, showCancel = true, confirmText = '确定', cancelText = '取消', image, more, everywhere, success, complete,
}: ModalOptions): void {
  const place = placed(everywhere)
  feedback.modals.push({
    ...place, title, content: String(content ?? ''), showCancel, confirmText, cancelText, image, more, since: Date.now(),
    answer(confirm) {
      if (!remove(feedback.modals, place.id)) return
      const result = { confirm, cancel: !confirm, errMsg: 'showModal:ok' }
      success?.(result)
      complete?.(result)
    },
  })
}

/** A message that the shopper confirms. Without words it says that something went well, for which many servers have none. */
export const notice = (
  content: ModalOptions['content'], options: Pick<ModalOptions, 'title' | 'confirmText' | 'everywhere'> = {},
): Promise<void> =>
  new Promise(done => showModal({ title: '提示', content: content || '操作成功', showCancel: false, ...options, success: () => done() }))

/** Says why an operation of the phone has failed, unless the shopper has given it up. */
export const noticeFailure = ({ errMsg }: Result): void => { if (!errMsg.endsWith('cancel')) void notice(errMsg) }

type QuestionOptions = Pick<ModalOptions, 'title' | 'confirmText' | 'cancelText'>

/** Asks the shopper, who agrees or doesn't. */
export const agrees = (content: ModalOptions['content'], options: QuestionOptions = {}): Promise<boolean> =>
  new Promise(done => showModal({ title: '提示', content, ...options, success: ({ confirm }) => done(confirm) }))

type ChoiceOptions = { itemList: string[] } & Callbacks<Result & { tapIndex: number }>

export function showActionSheet({ itemList, success, fail, complete }: ChoiceOptions): void {
  const place = placed()
  feedback.sheets.push({
    ...place, itemList,
    choose(index) {
      if (!remove(feedback.sheets, place.id)) return
      const result = { tapIndex: index ?? -1, errMsg: index === undefined ? 'showActionSheet:fail cancel' : 'showActionSheet:ok' }
      if (index === undefined) fail?.(result)
      else success?.(result)
      complete?.(result)
    },
  })
}
