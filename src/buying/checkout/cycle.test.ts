// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { fakePage } from '../../../tests/fake-page'
import { checkout, checkoutState } from './cycle'

/** The previews that the server has yet to answer, the first one first. */
let asked: ((answer: object, status?: number) => void)[]
/**
 * Makes the request with this index, counted from 0 in the order of asking, fail as `fetch` does
 * without a network.
 */
let lose: (at: number) => void
beforeEach(() => {
  asked = []
  const losses: (() => void)[] = []
  lose = at => losses[at]!()
  feedback.modals.length = 0
  feedback.toast = null
  // No request settles by itself: a test picks which one is answered or lost, and when, so answers
  // can come in another order than the requests.
  vi.stubGlobal('fetch', () => new Promise((done, fail) => {
    asked.push((answer, status) => done(Response.json(answer, { status })))
    losses.push(() => fail(new TypeError('Failed to fetch')))
  }))
})

/**
 * A real pause, so that everything waiting on a reply has run, up to the sending of a follow-up
 * request, before the test looks at the page.
 */
const settled = () => new Promise(done => setTimeout(done, 20))

/**
 * The request must have been sent by now. The list of addresses or a second preview gets its index
 * only once the answer before it has been worked through.
 */
async function answer(at: number, reply: object, status?: number): Promise<void> {
  asked[at]!(reply, status)
  await settled()
}

/**
 * Entering sends the first preview at once, so request 0 is there as soon as this returns. Unless
 * a test passes its own `showPreview`, each preview counts as telling the price.
 */
const open = (showPreview = vi.fn((_: object) => true)) => {
  const page = fakePage({ ...checkoutState('group'), ...checkout, previewRequest: () => ({ url: '/preview' }), showPreview })
  page.enterCheckout()
  return page
}

// The second call raises `run` to 2, so the answer to request 0, which belongs to run 1, is
// dropped although it comes last. A further call takes `arrival` back to `waiting` before its
// first await, which closes the gap in which the old price could be ordered.
test('nothing is ordered at the price of another address', async () => {
  const page = open()
  void page.getOrderData()
  await answer(1, { code: 0, data: { now: 1 } })
  await answer(0, { code: 0, data: { now: 0 } })
  expect(page.showPreview.mock.calls).toEqual([[{ now: 1 }]])
  void page.getOrderData()
  expect(page.arrival).toBe('waiting')
  await answer(2, { code: 0 })
  expect(page.arrival).toBe('here')
})

test('a preview that is answered after the order was taken changes nothing', async () => {
  const page = open()
  await answer(0, { code: 0 })
  // Asking for stores alone keeps `arrival` at `here` while the request is under way. Once
  // `placed` is set the answer counts as late, so its refusal opens no modal.
  void page.getOrderData({ stores: true })
  page.placed = 'placed'
  await answer(1, { code: 1, msg: '商品已失效，请重新选择' })
  expect(feedback.modals).toEqual([])
  expect(page.arrival).toBe('here')
})

// `showPreview` returns false first, which makes `arrival` `failed` rather than `refused`. That
// matters for the second entry, since `enterCheckout` asks nothing after a refusal.
test('a preview without the price allows no order, until one has come that tells it', async () => {
  const page = open(vi.fn().mockReturnValueOnce(false).mockReturnValue(true))
  await answer(0, { code: 0 })
  expect(page.arrival).toBe('failed')
  page.enterCheckout()
  await answer(1, { code: 0 })
  expect(page.arrival).toBe('here')
})

test('a preview that can\'t be had anew leaves the last one on the page, and nothing can be ordered until it comes', async () => {
  const page = open()
  await answer(0, { code: 0 })
  page.enterCheckout() // the phone wakes without a network
  lose(1)
  await settled()
  // A lost answer returns before `previewed` is written, so the old preview stays visible while
  // `arrival` forbids the order.
  expect(page).toMatchObject({ arrival: 'failed', previewed: true })
  void page.getOrderData()
  await answer(2, { code: 1, msg: '库存不足' })
  // Because a preview is on the page, the refusal is a question and not a mere notice. Answering
  // false means staying, which turns `refused` into `failed` so that later previews are taken
  // again.
  feedback.modals[0]!.answer(false)
  await settled()
  expect(page).toMatchObject({ arrival: 'failed', previewed: true })
  void page.getOrderData()
  await answer(3, { code: 0 })
  expect(page.arrival).toBe('here')
})

// With HTTP status 500 the message is already reported as a modal's title. The page must add no
// modal of its own, and `failed` lets the next entry ask again.
test('a server in trouble refuses no order: its report stays, and the page asks again', async () => {
  const page = open()
  await answer(0, { code: 500, msg: '系统错误' }, 500)
  expect([feedback.modals.map(({ title }) => title), page.arrival]).toEqual([['系统错误'], 'failed'])
})

// No status is passed, so the reply goes out as HTTP 200. Even code 500 in its body is then a
// refusal by the shop and not a fault of the server.
test.each([1, 2, 400, 500])('whatever number the shop refuses an order by, it is told why: %i', async code => {
  const page = open()
  await answer(0, { code, msg: '库存不足' })
  expect([feedback.modals[0]?.content, page.arrival]).toEqual(['库存不足', 'refused'])
})

// The first page takes the address out of storage as it enters, so the second finds none.
test('a picked address serves one order', async () => {
  storage.set('PICKER_ADDRESS', { id: 7 })
  expect([open().address?.id, open().address?.id]).toEqual([7, undefined])
})

// The refused preview makes the page look for 7 in the list, which has only 8. The address is
// dropped, the refusal becomes a toast, and request 2 asks without an address. When that is
// refused too there is no address left to look up, so the modal opens and the count stays at 3.
test('a picked address that is gone from the list gives way, once', async () => {
  storage.set('PICKER_ADDRESS', { id: 7 })
  const page = open()
  await answer(0, { code: 1, msg: '地址不存在' })
  await answer(1, { code: 0, data: { list: { 2: { id: 8 } } } })
  expect([page.address, feedback.toast?.title, asked.length]).toEqual([undefined, '地址不存在', 3])
  await answer(2, { code: 1, msg: '库存不足' })
  expect([feedback.modals.map(({ content }) => content), asked.length]).toEqual([['库存不足'], 3])
})

// The list is asked for unless the preview tells name and detail of the very address that is held.
// So the first row needs one request and the others two; the last preview describes 8 while 7 was
// picked.
test.each<[string, preview: object, list?: object]>([
  ['tells it', { address: { id: '7', name: '新', detail: '愚园路' } }],
  ['tells only who gets it', { address: { id: 7, name: '新' } }, { 3: { id: '7', name: '新', detail: '愚园路' } }],
  ['leaves it out', {}, [{ id: 7, name: '新', detail: '愚园路' }]],
  ['tells of the default one', { address: { id: 8, name: '林小满' } }, [{ id: 8 }, { id: 7, name: '新', detail: '愚园路' }]],
])('an address that was changed on another phone is shown as the shop has it, where the preview %s', async (_, preview, list) => {
  storage.set('PICKER_ADDRESS', { id: 7, name: '旧' })
  const page = open()
  await answer(0, { code: 0, data: preview })
  if (list) await answer(1, { code: 0, data: { list } })
  expect([page.address, page.arrival, asked.length]).toMatchObject([{ name: '新', detail: '愚园路' }, 'here', list ? 2 : 1])
})

test('an address that was deleted on another phone gives way to the one that the shop offers, and the shopper is told', async () => {
  storage.set('PICKER_ADDRESS', { id: 7, name: '旧' })
  const page = open()
  // Complete as it is, this address is not the picked 7, so the first time the list is still
  // asked. The second time no address is held, 8 is taken straight from the preview, and it ends
  // at three requests.
  const offered = { code: 0, data: { address: { id: 8, name: '林小满', detail: '愚园路' } } }
  await answer(0, offered)
  await answer(1, { code: 0, data: { list: [{ id: 8 }] } })
  expect([page.arrival, feedback.toast?.title]).toEqual(['waiting', '原来的收货地址已删除'])
  await answer(2, offered)
  expect([page.address?.id, page.arrival, asked.length]).toEqual([8, 'here', 3])
})

// Each row ends request 1 in its own way. Only a list that lacks the address proves it gone;
// without a list it is kept, and the refusal is shown instead of a new preview being asked for.
test.each<[string, (list: number) => unknown]>([
  ['is still there', list => answer(list, { code: 0, data: { list: [{ id: '7' }] } })],
  ['may be there, as the list is lost', list => lose(list)],
  ['may be there, as the list is refused', list => answer(list, { code: 1 })],
  ['may be there, as the list meets a fault', list => answer(list, { code: 500 }, 500)],
  ['may be there, as the answer has no list', list => answer(list, { code: 0, data: null })],
])('where the picked address %s, a refusal says why', async (_, end) => {
  storage.set('PICKER_ADDRESS', { id: 7 })
  const page = open()
  await answer(0, { code: 1, msg: '库存不足' })
  await end(1)
  // `lose` returns nothing to wait for, unlike `answer`, so the modal has to be polled for.
  await vi.waitFor(() => expect(feedback.modals.map(({ content }) => content)).toEqual(['库存不足']))
  expect([page.address, asked.length]).toEqual([{ id: 7 }, 2])
})

// `late` is the index of the request during which the shopper leaves. Lateness is checked after
// both awaits: leaving at 0 means the list is never asked for, leaving at 1 that its answer, which
// lacks the address, brings neither toast nor new preview.
test.each([
  ['the preview', 0],
  ['the list of addresses', 1],
])('whoever has left before %s was there hears of no refusal', async (_, late) => {
  storage.set('PICKER_ADDRESS', { id: 7 })
  const page = open()
  const leave = (at: number) => { if (at === late) page.$.isUnmounted = true }
  leave(0)
  await answer(0, { code: 1, msg: '库存不足' })
  leave(1)
  // Where the shopper left before the preview there is no request 1, hence the optional call.
  await asked[1]?.({ code: 0, data: { list: [] } })
  await settled()
  expect([feedback.modals, feedback.toast, asked.length]).toEqual([[], null, late + 1])
})

test('whoever comes back with a picture for the order keeps the preview', () => {
  const page = open()
  page.uploading = true
  // While `uploading` is set this returns before it counts a new run, so the one request is that
  // of the first entry.
  page.enterCheckout()
  expect(asked).toHaveLength(1)
})
