// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled, soon } from '../../tests/client'
import { currentPage, navigateTo } from '@/platform/stack'
import { tapped } from './ask-login'

let arrive = () => {}
const held = new Promise<void>(done => { arrive = done })
vi.mock('@/screens/screen', async original => {
  const { screen } = await original<typeof import('@/screens/screen')>()
  return { screen: async (route: string) => {
    if (route === 'pages/login/login') await held
    return screen(route)
  } }
})

test('whoever taps onward twice before the login has come gets it where the second tap needs one', async () => {
  await openClient('/pages/goods/goods?id=1')
  for (const route of ['pages/order/order', 'pages/search/search', 'pages/address/address']) {
    tapped()
    void navigateTo({ url: '/' + route })
    await soon(() => expect(currentPage()!.route).toBe(route))
    await settled(300)
  }
  arrive()
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
})
