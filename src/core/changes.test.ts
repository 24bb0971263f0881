// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { end } from '@/platform/endings'
import { fakePage } from '../../tests/fake-page'
import { changed, follow } from './changes'

test('a page loads again after changes once it is seen, and only while it is there', async () => {
  const page = reactive(fakePage({ covered: true }))
  const load = vi.fn()
  follow(page, ['orders', 'money'], load)
  changed('orders')
  changed('money')
  await nextTick()
  expect(load).not.toHaveBeenCalled()
  page.covered = false
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  changed('coupons')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  changed('orders')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(2)
  end(page)
  changed('orders')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(2)
})

test('what changes by itself is loaded whenever the shopper is back, and then once', async () => {
  const page = reactive(fakePage({ covered: false }))
  const load = vi.fn()
  follow(page, ['orders'], load, { onReturn: true })
  page.covered = true
  await nextTick()
  changed('orders')
  await nextTick()
  page.covered = false
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
})
