import { expect, test, vi } from 'vitest'

vi.stubEnv('VITE_SITE_ROOT', 'https://mall.example')
vi.stubGlobal('location', new URL('https://mall.example//#/pages/index/index'))
vi.stubGlobal('navigator', { onLine: true })
vi.stubGlobal('document', { hidden: false })
const { downloadFile, httpRequest, unsent } = await import('./http')

test.each([
  [100, true], [100_000, false],
])('a body of %i characters is carried past the client\'s end: %s', async (length, keepalive) => {
  const fetch = vi.fn(async (_: string, init: RequestInit) => Response.json(init.method))
  vi.stubGlobal('fetch', fetch)
  await new Promise(complete => httpRequest({ url: '/x', method: 'post', data: { text: 'x'.repeat(length) }, keepalive: true, complete }))
  expect(fetch.mock.calls[0]![1].keepalive).toBe(keepalive)
})

test('another origin gets no header that it would have to allow', async () => {
  const fetch = vi.fn(async (_: string, _init: RequestInit) => Response.json({}))
  vi.stubGlobal('fetch', fetch)
  await new Promise(complete => httpRequest({ url: 'https://mall.example.com/x', complete }))
  expect(fetch.mock.calls[0]![1].headers).toEqual({})
})

test('a file is fetched over the safe line, under an address that older iPhones know', async () => {
  const fetch = vi.fn(async (_: string) => Response.json({}))
  vi.stubGlobal('fetch', fetch)
  await new Promise(complete => downloadFile({ url: 'http://mall.example/海报 1.png?q=%E8%8C%B6', complete }))
  expect(fetch.mock.calls[0]![0]).toBe('https://mall.example/%E6%B5%B7%E6%8A%A5%201.png?q=%E8%8C%B6')
})

test('a server has 30 seconds for the whole answer; nothing waits on after it', async () => {
  vi.useFakeTimers()
  const bodies = [new ReadableStream(), '{}']
  vi.stubGlobal('fetch', async () => new Response(bodies.pop()))
  const ask = () => new Promise<string>(done => httpRequest({ url: '/x', success: () => done(''), fail: ({ errMsg }) => done(errMsg) }))
  await ask()
  expect(vi.getTimerCount()).toBe(0)
  const stuck = ask()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await stuck).toContain('服务器响应太慢')
  vi.useRealTimers()
})

test('on a quiet line a harmless question goes before what does harm when sent twice; without its answer nothing follows', async () => {
  vi.useFakeTimers({ now: Date.now() + 8000 })
  const sign = 'HEAD ' + location.href // a path with two slashes is no address
  const sent: string[] = []
  let answer = (_: Response): void => {}
  vi.stubGlobal('fetch', async (url: string, { method = 'GET' }: RequestInit) => {
    sent.push(`${method} ${url}`)
    return method === 'HEAD' || url === '/stuck' ? new Promise<Response>(done => { answer = done }) : Response.json({})
  })
  const ask = (url: string, method: string, keepalive = false) =>
    new Promise(complete => httpRequest({ url, method, keepalive, careful: url === '/stuck' ? 'alone' : true, complete }))

  const lost = ask('/order', 'POST')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await lost).toEqual({ errMsg: unsent })
  expect(sent.splice(0)).toEqual([sign])

  const order = ask('/order', 'POST')
  await new Promise(complete => httpRequest({ url: '/list', complete })) // what is answered meanwhile lets nothing overtake it
  const draw = ask('/draw', 'GET')
  expect(sent.splice(0)).toEqual([sign, 'GET /list'])
  answer(new Response(null, { status: 405 }))
  await Promise.all([order, draw])
  expect(sent.splice(0)).toEqual(['POST /order', 'GET /draw'])

  await vi.advanceTimersByTimeAsync(7000)
  await ask('/order', 'POST')
  expect(sent.splice(0)).toEqual(['POST /order'])
  vi.stubGlobal('navigator', { onLine: false })
  const offline = ask('/order', 'POST')
  await vi.advanceTimersByTimeAsync(0)
  expect(sent.splice(0)).toEqual([sign])
  answer(new Response())
  await offline
  expect(sent.splice(0)).toEqual(['POST /order'])
  vi.stubGlobal('navigator', { onLine: true })
  await vi.advanceTimersByTimeAsync(8000)
  await ask('/cart', 'POST', true)
  expect(sent.splice(0)).toEqual(['POST /cart'])

  const stuck = ask('/stuck', 'POST')
  await vi.advanceTimersByTimeAsync(9000)
  const list = new Promise(complete => httpRequest({ url: '/list', complete })) // it would make the browser send the other once more
  await vi.advanceTimersByTimeAsync(9000)
  expect(sent.splice(0)).toEqual(['POST /stuck'])
  answer(Response.json({}))
  await Promise.all([stuck, list])
  expect(sent).toEqual(['GET /list'])
  vi.useRealTimers()
})
