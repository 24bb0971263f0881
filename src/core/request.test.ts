// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import type { Asker } from '@/platform/page'
import { storage } from '@/platform/storage'
import { fakePage } from '../../tests/fake-page'

/**
 * Collects the addresses that would have been opened. The three ways of opening a page share it,
 * so the tests don't tell them apart.
 */
const opened: string[] = []
const here = fakePage({ route: 'pages/goods/goods' })
const open = async ({ url }: { url: string }) => { opened.push(url) }
// The rest of the module stays real, as the test of "back" needs the true `closeOnBack` and
// `goBack`.
vi.mock('@/platform/stack', async original => ({
  ...await original<object>(), currentPage: () => here, navigateTo: open, redirectTo: open, reLaunch: open,
}))
/**
 * These are imported late on purpose: `vi.mock` is moved to the top of the file, and its factory
 * reads `open` as it runs. A plain import would run it before that constant exists.
 */
const { request, submit, withoutSecrets } = await import('./request')
const { follow } = await import('./changes')
const { tapped } = await import('./ask-login')
const { closeOnBack, goBack } = await import('@/platform/stack')

/**
 * `body` and `status` make up the next answer, `sent` is the last request's address and body in
 * one string.
 */
let body: string
let status: number
let sent: string
// `body` and the storage aren't reset: a test that reads an answer sets `body` itself, and a
// stored token stays for the tests that follow.
beforeEach(() => {
  opened.length = 0
  feedback.modals.length = 0
  feedback.toast = null
  here.route = 'pages/goods/goods'
  tapped()
  status = 200
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    sent = url + String(init?.body ?? '')
    return new Response(body, { status })
  })
})

/** Sends one request and tells which of its callbacks ran. */
async function ask(asker: Asker = here, options: object = {}): Promise<string[]> {
  const ran: string[] = []
  // The options come before the callbacks, so a test can replace the address but not the
  // recording.
  request(asker, {
    url: '/web/index.php?r=api/x', ...options,
    success: ({ code }) => ran.push('success ' + code),
    fail: () => ran.push('fail'),
    complete: () => ran.push('complete'),
  })
  await vi.waitFor(() => expect(ran).toContain('complete'))
  return ran
}

test('a page that has got nothing to show says so, but not while it asks again', async () => {
  const page = fakePage({ failed: false })
  body = '<h1>502</h1>'
  await ask(page, { shows: () => false })
  expect(page.failed).toBe(true)
  // This isn't awaited yet, because the mark has to go as soon as the page asks, and not only with
  // the answer.
  const again = ask(page, { shows: () => true })
  expect(page.failed).toBe(false)
  await again
})

// Neither `success` nor `fail` runs for code -2, only `complete`.
test('where the store is off, its page takes the place of every other', async () => {
  body = '{"code":-2}'
  expect(await ask()).toEqual(['complete'])
  expect(opened).toEqual(['/pages/store-disabled/store-disabled'])
})

test('the store-disabled page is never opened over itself', async () => {
  here.route = 'pages/store-disabled/store-disabled'
  body = '{"code":-2}'
  await ask()
  expect(opened).toEqual([])
})

test('what the shopper has left asks for no login', async () => {
  body = '{"code":-1}'
  const changes = ['orders'] // what was only asked would wait for the shopper's return
  await ask(fakePage({}, true))
  await ask(fakePage({ covered: true }), { changes })
  // A part of a page counts as covered when the page that holds it, its `$parent`, is covered.
  await ask(fakePage({ $parent: fakePage({ covered: true }) }), { changes })
  await ask('client')
  expect(opened).toEqual([])
  // The same answer does open the login for a part of the page in front, so it was the askers that
  // kept the list empty before.
  await ask(fakePage({ $parent: here }), { changes })
  expect(opened).toEqual(['/pages/login/login'])
})

test.each([
  ['question', '{"code":-3,"msg":"去看看？","data":{}}', 200],
  ['fault', '{"code":500,"msg":"","data":{}}', 500],
])('several requests of a page show one %s', async (_, text, code) => {
  body = text
  status = code
  // Both are under way together and nobody answers the first dialog, so it still stands when the
  // second answer comes.
  await Promise.all([ask(), ask()])
  expect(feedback.modals).toHaveLength(1)
})

// The columns are the options, the callback that runs before `complete`, and the titles of the
// dialogs. Where a fault could leave the shopper in doubt or the page empty it ends in `fail`,
// otherwise in `success`.
test.each([
  ['must not be sent twice', { once: '订单' }, 'fail', ['系统错误', '提示']],
  ['changes something', { changes: ['money'] }, 'fail', ['系统错误']],
  ['a page has to show', { shows: () => false }, 'fail', ['系统错误']],
  ['nobody asked for', { aside: true }, 'success 500', []],
  ['is any other', {}, 'success 500', ['系统错误']],
])('a fault says nothing of what was done where the question %s', async (_, options, end, told) => {
  status = 500
  // The HTTP status decides, not the code in the body: the second fault says 8 and is still told
  // as 500.
  for (const fault of ['{"code":500,"msg":"Internal Server Error"}', '{"code":8,"message":"页面错误！"}']) {
    feedback.modals.length = 0
    body = fault
    expect(await ask(here, options)).toEqual([end, 'complete'])
    expect(feedback.modals.map(({ title }) => title)).toEqual(told)
    expect(feedback.toast).toBeNull()
  }
})

test('after a lost order, lists of orders ask again while a slow server may still be at it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const load = vi.fn()
  // `late` isn't among the changes given to `submit`; it is announced on its own after the order
  // is lost.
  follow('client', ['late'], load)
  vi.stubGlobal('fetch', async () => { throw new TypeError('Failed to fetch') })
  expect(await submit(here, { url: '/x', changes: ['orders', 'money'] })).toBe('lost')
  const asked: number[] = []
  // Time moves on by one second a round, and the rounds in which `load` ran are written down: 5,
  // 20 and 60, then none up to 100.
  for (let second = 0; second < 100; second++) {
    await vi.advanceTimersByTimeAsync(1000)
    if (load.mock.calls.length) asked.push(second + 1)
    load.mockClear()
  }
  expect(asked).toEqual([5, 20, 60])
  vi.useRealTimers()
})

test('"back" closes no warning against sending something twice that has just come up', async () => {
  // Only the date is faked. It stands still, so the first "back" falls in the very moment of the
  // warning and leaves `close` alone; 700 ms later the next one calls it.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('fetch', async () => { throw new TypeError('Failed to fetch') })
  await submit(here, { url: '/x' })
  const close = vi.fn()
  closeOnBack(close)
  expect([goBack(), close.mock.calls.length]).toEqual([true, 0])
  vi.setSystemTime(Date.now() + 700)
  expect([goBack(), close.mock.calls.length]).toEqual([true, 1])
  vi.useRealTimers()
})

test('an answer that never comes ends in a message, also where the phone heeds no signal', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // This promise never settles and ignores the abort signal, so the request can end only by a
  // timer of its own.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const asked = ask(here, { method: 'POST' })
  // The clock has to move before the answer is awaited, or the test would wait for ever.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await asked).toEqual(['fail', 'complete'])
  expect(feedback.toast?.title).toContain('太慢')
  vi.useRealTimers()
})

// Each request follows nine seconds after the last. The plain one goes out at once as GET. The
// other two send a HEAD ahead, and an empty list of changes is enough for that.
test('on a quiet line only what harms when it arrives twice is sent with care, as are changes and what is submitted', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('location', new URL('https://mall.example'))
  const methods: string[] = []
  vi.stubGlobal('fetch', async (_: string, { method = 'GET' }: RequestInit) => {
    methods.push(method)
    return Response.json({ code: 0 })
  })
  for (const send of [() => ask(), () => ask(here, { changes: [] }), () => submit(here, { url: '/x', method: 'POST' })]) {
    vi.setSystemTime(Date.now() + 9000)
    await send()
  }
  expect(methods).toEqual(['GET', 'HEAD', 'GET', 'HEAD', 'POST'])
  // This takes the fake `fetch` away too; `beforeEach` puts it back for the next test.
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

// The last two columns are the texts of the dialogs and the title of the toast: the failure is
// told in one of them, not in both.
test.each([
  ['an order', { changes: ['orders'], noHandlerFail: true }, 'handled', ['网络连接失败，请重试'], undefined],
  ['a logout', {}, 'lost', [], '网络连接失败，请重试'],
])('%s that never went out isn\'t said to have arrived', async (_, options: object, end, told, toast) => {
  vi.stubGlobal('location', new URL('https://mall.example'))
  vi.stubGlobal('navigator', { onLine: false })
  vi.stubGlobal('fetch', async () => { throw new TypeError('Failed to fetch') })
  expect(await submit(here, { url: '/x', ...options })).toBe(end)
  expect([feedback.modals.map(({ content }) => content), feedback.toast?.title]).toEqual([told, toast])
  vi.unstubAllGlobals()
})

// The address comes with a space in front and without a slash, and is opened as `/pages/web/web`.
// There is no address for a refusal, so the dialog offers no cancel button. The loading sign has
// to be gone before the dialog is read.
test('code -3 asks, and offers a way out only where there is one', async () => {
  body = '{"code":-3,"msg":"去看看？","data":{"confirmUrl":" pages/web/web"}}'
  await ask(here, { loading: { mask: true } })
  expect(feedback.loading).toBeNull()
  expect(feedback.modals[0]).toMatchObject({ content: '去看看？', showCancel: false })
  feedback.modals[0]!.answer(true)
  expect(opened).toEqual(['/pages/web/web'])
})

// The last row is readable JSON with code 0, yet its status is 500. It must not pass for a
// success.
test.each([
  ['a web page', '<html>502 Bad Gateway</html>', 502],
  ['nothing', '', 200],
  ['null', 'null', 200],
  ['a fault of the server with code 0', '{"name":"Internal Server Error","message":"","code":0,"status":500}', 500],
])('%s instead of an answer ends in one clear message', async (_, text, code) => {
  body = text
  status = code
  expect(await ask()).toEqual(['fail', 'complete'])
  expect(feedback.toast?.title).toContain('无法识别')
})

test('a silent request shows nothing when the network is gone', async () => {
  vi.stubGlobal('fetch', async () => { throw new TypeError('Failed to fetch') })
  expect(await ask(here, { noHandlerFail: true })).toEqual(['fail', 'complete'])
  expect(feedback.toast).toBeNull()
  // The same failure without the option does show a toast, so the silence above came from
  // `noHandlerFail`. The `fail` callback runs either way.
  await ask()
  expect(feedback.toast?.title).toContain('网络')
})

test('the stored token is sent, whatever the caller put there', async () => {
  storage.set('ACCESS_TOKEN', 'mine')
  body = '{"code":0}'
  expect(await ask(here, { data: { access_token: 'other', keyword: '茶 & 杯' }, method: 'POST' })).toEqual(['success 0', 'complete'])
  // Reading the fields back undoes their encoding, so the `&` in the keyword must have been
  // escaped on its way.
  const fields = new URLSearchParams(sent.split('api/x')[1])
  expect(Object.fromEntries(fields)).toMatchObject({ access_token: 'mine', keyword: '茶 & 杯', _version: '2.8.9' })
})

test('a copied error report holds no secret', async () => {
  status = 500
  body = '{"code":500,"msg":"","data":{"message":"炸了"}}'
  expect(await ask(here, { data: { password: 'p1', phone_code: '1234', id: 7 } })).toEqual(['success 500', 'complete'])
  expect(feedback.modals[0]?.content).toContain('炸了')
  // Secret fields vanish from objects, and also from JSON kept in a string, while in addresses
  // only the value becomes `***`. The address inside `back` is encoded once more and stays so.
  // Comparing as text also fixes the order of the fields.
  expect(JSON.stringify(withoutSecrets({
    url: '/x?access_token=t1&id=7', back: '/pages/web/web?url=%2F%3Faccess_token%3Dt1%26a', body: '{"password":"p1"}',
    data: { password: 'p1', phone_code: '1234', access_token: 't1', list: [{ iv: 'v1' }], id: 7 },
  }))).toBe(JSON.stringify({
    url: '/x?access_token=***&id=7', back: '/pages/web/web?url=%2F%3Faccess_token%3D***%26a', body: '{}',
    data: { list: [{}], id: 7 },
  }))
})

test('an error report holds no login that the server quotes', async () => {
  storage.set('ACCESS_TOKEN', '052b')
  status = 500
  // The token appears twice, once with its name and once bare at the end. The bare one can be
  // recognised only because it equals the stored token; the password is found by its name.
  const message = 'Failed: SELECT * FROM `user` WHERE (`access_token`=\'052b\') AND `password` = \'p1\' AND id=7; 052b'
  body = JSON.stringify({ code: 500, msg: '', data: { message } })
  await ask()
  expect(feedback.modals[0]?.content).toContain('id=7; ***;')
  expect(feedback.modals[0]?.content).not.toContain('052b')
  expect(withoutSecrets(message)).toBe('Failed: SELECT * FROM `user` WHERE (`access_token`=\'***\') AND `password` = \'***\' AND id=7; ***')
})

test('a copied error report tells what was ordered, and not by whom', () => {
  // The list travels as JSON inside a string. It is cleaned within and written back as a string,
  // keeping the goods and their numbers but not the note, the name or the phone number.
  const mch_list = JSON.stringify([{
    id: 3, goods_list: [{ goods_id: 7, num: 2 }], content: '放门口', offline_name: '林小满', offline_mobile: '13800138000',
    form: { list: [{ name: '证件号', type: 'text', default: '33010219900101123X' }] },
  }])
  // In a database message the names of the columns are missing, so each quoted value is hidden,
  // whatever it is. The unquoted order number stays.
  const message = 'Failed: INSERT INTO `order` VALUES (20260101001, \'林小满\', \'13800138000\', "杭州市 文三路1号", \'6222020200112233445\')'
  expect(withoutSecrets({
    data: { message, trace: 'index.php?order_id=5&name=%E6%9E%97&mobile=13800138000&num=2', log: '"{\\"id\\":5,\\"name\\":\\"\\u6797\\"}' },
    object: { method: 'POST', data: { address_id: 9, mch_list, longitude: 120.1, order_no: '202601201012301234' } },
  })).toEqual({
    data: {
      message: 'Failed: INSERT INTO `order` VALUES (20260101001, \'***\', \'***\', "***", \'***\')',
      trace: 'index.php?order_id=5&name=***&mobile=***&num=2',
      log: '"{\\"id\\":5,\\"name\\":\\"***"}',
    },
    object: {
      method: 'POST', data: {
        address_id: 9, order_no: '202601201012301234',
        mch_list: '[{"id":3,"goods_list":[{"goods_id":7,"num":2}],"form":{"list":[{"type":"text"}]}}]',
      },
    },
  })
})

test('a copied error report holds nothing of a name with spaces, and a long text with a stray quotation mark is soon read', () => {
  expect(withoutSecrets('Sent {"name":"\\u6797 \\u5c0f","num":2}')).toBe('Sent {"name":"***","num":2}')
  // The single mark opens a quotation that never ends. Nothing may be hidden then, and a search
  // that began anew at each character would take far too long on 200,000 of them.
  const long = '\'' + '茶'.repeat(200_000)
  expect(withoutSecrets(long)).toBe(long)
})

// The columns are who was logged in when the request went out, who is when the answer comes, and
// the callbacks that ran. `complete` runs in every row, so a page can still tidy up after an
// answer that isn't for its shopper.
test.each([
  ['the shopper who asked', { id: 1 }, { id: 1 }, ['success 0', 'complete']],
  ['somebody else', { id: 1 }, { id: 2 }, ['complete']],
  ['nobody, after a logout', { id: 1 }, undefined, ['complete']],
  ['a stranger who has logged in', undefined, { id: 2 }, ['success 0', 'complete']],
])('an answer reaches %s', async (_, before, now, ran) => {
  const user = (record?: { id: number }) => storage.set('USER_INFO', record && { access_token: 't', ...record })
  user(before)
  body = '{"code":0}'
  // Not awaited, so that the shopper changes while the answer is still on its way.
  const answer = ask()
  user(now)
  expect(await answer).toEqual(ran)
})

test('an answer gives way to that of the same question asked later', async () => {
  // Holds one function for each request, so that the test can answer them in an order of its own.
  const answers: ((body: string) => void)[] = []
  vi.stubGlobal('fetch', () => new Promise(done => answers.push(body => done(new Response(body)))))
  const told: unknown[] = []
  const load = (options = {}) => request(here, { url: '/x', success: ({ data }) => told.push(data), ...options })
  load()
  load()
  load({ changes: ['money'] })
  load({ changes: ['money'] })
  // Answer 1 comes first, and when answer 0 follows, its request is told 1 as well, because that
  // was asked later. Requests that change something each get their own answer, 3 and then 2. The
  // lengths are looked up by request: after request 1 there is one entry, after request 0 there
  // are two.
  for (const at of [1, 0, 3, 2]) {
    answers[at]!(`{"code":0,"data":${at}}`)
    await vi.waitFor(() => expect(told).toHaveLength([2, 1, 4, 3][at]!))
  }
  expect(told).toEqual([1, 1, 3, 2])

  // A question asked after all that gets its own fresh answer, and not the 1 from before.
  load()
  answers[4]!('{"code":0,"data":4}')
  await vi.waitFor(() => expect(told.at(-1)).toBe(4))
})
