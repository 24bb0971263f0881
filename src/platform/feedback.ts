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
export interface Modal {
  id: number
  title: string
  content: string
  showCancel: boolean
  confirmText: string
  cancelText: string
  image?: string
  more?: Choice
  answer(confirmed: boolean): void
}
export interface ActionSheet { id: number, itemList: string[], choose(index: number | undefined): void }

export const feedback = reactive({
  toast: null as Toast | null,
  loading: null as Required<Loading> | null,
  modals: [] as Modal[],
  sheets: [] as ActionSheet[],
})

let lastId = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

const remove = <Item extends { id: number }>(list: Item[], id: number): boolean => {
  const at = list.findIndex(item => item.id === id)
  if (at >= 0) list.splice(at, 1)
  return at >= 0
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

/** Stands on the screen as long as something runs; a mask takes all taps meanwhile. */
export interface Loading { title?: string, mask?: boolean }

export function showLoading({ title = '', mask = false }: Loading = {}): void {
  feedback.loading = { title, mask }
}

export function hideLoading(): void {
  feedback.loading = null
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
}

/** A question that waits for its answer. Several stand one over the other. */
export function showModal({
  title = '', content, showCancel = true, confirmText = '确定', cancelText = '取消', image, more, success, complete,
}: ModalOptions): void {
  const id = ++lastId
  feedback.modals.push({
    id, title, content: String(content ?? ''), showCancel, confirmText, cancelText, image, more,
    answer(confirm) {
      if (!remove(feedback.modals, id)) return
      const result = { confirm, cancel: !confirm, errMsg: 'showModal:ok' }
      success?.(result)
      complete?.(result)
    },
  })
}

/** A message that the shopper confirms. */
export const notice = (content: ModalOptions['content'], options: Pick<ModalOptions, 'title' | 'confirmText'> = {}): Promise<void> =>
  new Promise(done => showModal({ title: '提示', content, showCancel: false, ...options, success: () => done() }))

/** Says why an operation of the phone has failed, unless the shopper has given it up. */
export const noticeFailure = ({ errMsg }: Result): void => { if (!errMsg.endsWith('cancel')) void notice(errMsg) }

type QuestionOptions = Pick<ModalOptions, 'title' | 'confirmText' | 'cancelText'>

/** Asks the shopper, who agrees or doesn't. */
export const agrees = (content: ModalOptions['content'], options: QuestionOptions = {}): Promise<boolean> =>
  new Promise(done => showModal({ title: '提示', content, ...options, success: ({ confirm }) => done(confirm) }))

type ChoiceOptions = { itemList: string[] } & Callbacks<Result & { tapIndex: number }>

export function showActionSheet({ itemList, success, fail, complete }: ChoiceOptions): void {
  const id = ++lastId
  feedback.sheets.push({
    id, itemList,
    choose(index) {
      if (!remove(feedback.sheets, id)) return
      const result = { tapIndex: index ?? -1, errMsg: index === undefined ? 'showActionSheet:fail cancel' : 'showActionSheet:ok' }
      if (index === undefined) fail?.(result)
      else success?.(result)
      complete?.(result)
    },
  })
}
