// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { setUser } from '@/core/user'
import { pageRecord } from '@/core/share'
import { storage } from '@/platform/storage'

/**
 * The selector finds the .about that directly follows an h1, and the step back gives that h1. An
 * h1 without .about after it yields undefined, which the tests use to wait for the loaded topic.
 */
const title = () => document.querySelector('h1 + .about')?.previousElementSibling?.textContent

// A gid in the scene wins over the id: id=7 with gid:12 opens topic 12. A scene with only a uid
// leaves id=7 in force.
test.each([
  ['id=7', '一张书桌的四季'],
  [`id=7&scene=${encodeURIComponent('uid:3,gid:12')}`, '洗澡是一天里最短的假期'],
  [`id=7&scene=${encodeURIComponent('uid:3')}`, '一张书桌的四季'],
])('%s opens the topic of the poster, or else of the link', async (query, wanted) => {
  await openClient('/pages/topic/topic?' + query)
  await soon(() => expect(title()).toContain(wanted))
})

test('a topic is kept and let go, and only the logged-in sharer is named', async () => {
  await openClient('/pages/topic/topic?id=7')
  await soon(() => expect(title()).toBeDefined())
  expect(pageRecord()?.path).toBe('/pages/topic/topic?id=7')
  const user = openSession(shoppers[0]!)
  storage.set('ACCESS_TOKEN', user.access_token)
  setUser(user)
  expect(pageRecord()?.path).toBe('/pages/topic/topic?id=7&user_id=1')
  const heart = document.querySelector<HTMLElement>('footer button')!
  // The first click keeps the topic and the second lets it go, so the order of the labels matters.
  for (const label of ['已收藏', '收藏']) {
    heart.click()
    await settled()
    expect(heart.textContent).toBe(label)
  }
})
