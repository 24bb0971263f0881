// @vitest-environment happy-dom
import { createApp, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import App from '@/App.vue'
import { equip } from '@/core/main'
import { definePage } from './page'
import { agrees, feedback, here, notice, showLoading } from './feedback'
import { backTo, closeOnBack, currentPage, fromOutside, goBack, navigateBack, navigateTo, redirectTo, startStack } from './stack'

/** The handlers that ran, by page. */
let ran: Record<string, string[]>

async function load(route: string): Promise<Component> {
  const note = (handler: string) => () => { (ran[route] ??= []).push(handler) }
  await new Promise(done => setTimeout(done, 5))
  return definePage({
    render: () => route,
    onLoad() {
      note('load')()
      if (route === 'leads/on') void redirectTo({ url: '/c' })
    },
    onShow: note('show'), onReady: note('ready'), onHide: note('hide'), onUnload: note('unload'),
  })
}

const settled = () => new Promise(done => setTimeout(done, 30))

beforeEach(async () => {
  ran = {}
  history.replaceState(null, '', '#/a')
  document.body.innerHTML = '<div id="app"></div>'
  const app = createApp(App)
  equip(app)
  app.mount('#app')
  await startStack({ load, base: {}, home: '/home' })
  return () => app.unmount() // else it would go on drawing the pages, beside the next test's client
})

test('each handler runs once and in its order, also when a page leads on while it loads', async () => {
  await navigateTo({ url: '/leads/on' })
  await settled()
  await navigateBack()
  expect(ran).toEqual({
    a: ['load', 'show', 'ready', 'hide', 'show'],
    'leads/on': ['load', 'show', 'ready', 'unload'],
    c: ['load', 'show', 'ready', 'unload'],
  })
})

test('of several taps while a page loads the last one counts', async () => {
  void navigateTo({ url: '/b' })
  void navigateTo({ url: '/b' })
  void navigateTo({ url: '/c' })
  await settled()
  await navigateBack()
  expect(Object.keys(ran)).toEqual(['a', 'c'])
  expect(currentPage()?.route).toBe('a')
})

test('the phone\'s back button closes layers, then pages, and then it is the phone\'s again', async () => {
  await navigateTo({ url: '/b' })
  closeOnBack(() => {})
  expect([goBack(), currentPage()?.route]).toEqual([true, 'b'])
  expect([goBack(), currentPage()?.route]).toEqual([true, 'a'])
  expect(goBack()).toBe(false)
})

test('going back while a page loads gives up that page, and no layer below it', async () => {
  let closed = false
  const release = closeOnBack(() => { closed = true })
  void navigateTo({ url: '/b' })
  expect(goBack()).toBe(true)
  await settled()
  release()
  expect([closed, currentPage()?.route, ran.b]).toEqual([false, 'a', undefined])
})

test('the same address may stand on the stack twice, and the way back to a page is found from any depth', async () => {
  for (const url of ['/goods?id=1', '/goods?id=2', '/goods?id=1', '/b']) await navigateTo({ url })
  backTo(route => route === 'goods')
  expect(currentPage()!.options).toEqual({ id: '1' })
  backTo(route => route === 'a')
  expect(ran.goods?.filter(handler => handler === 'unload')).toHaveLength(3)
  expect(backTo(() => false)).toBe(false)
})

test('what lies over a page waits there while another one shows, and goes with it', async () => {
  const shown = () => [feedback.loading?.title, ...here(feedback.modals).map(({ content }) => content)]
  await navigateTo({ url: '/b' })
  const answers = [agrees('核销？'), notice('已保存')]
  const loaded = showLoading({ title: '加载中' })
  await navigateTo({ url: '/c' })
  expect(shown()).toEqual([undefined])
  showLoading({ title: '提交中' })
  loaded()
  expect(shown()).toEqual(['提交中'])
  await navigateBack()
  expect(shown()).toEqual([undefined, '核销？', '已保存'])
  await navigateBack()
  expect(await answers[0]).toBe(false)
  expect(shown()).toEqual([undefined, '已保存'])
})

test('a message from which the shopper went on doesn\'t come back once its page is closed', async () => {
  feedback.modals.length = 0
  await navigateTo({ url: '/b' })
  void notice('不能核销')
  feedback.modals.at(-1)!.since -= 5000
  await navigateTo({ url: '/c' })
  void notice('已核销')
  backTo(route => route === 'a')
  expect(here(feedback.modals).map(({ content }) => content)).toEqual(['已核销'])
})

test('an address from outside may begin with a space, and brings no login', () => {
  expect(fromOutside('%20/pages/goods/goods?access_token=stolen&id=1')).toBe('pages/goods/goods?id=1')
})
