// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openClient, settled, soon } from '../../tests/client'
import { holdAnswers } from '../../tests/held-shop'
import { changed } from '@/core/changes'
import { openTab } from '@/core/navigation'
import { navigateBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

test.each<[string, () => Promise<void>]>([
  ['another page', async () => {
    await navigateTo({ url: '/pages/test/test' })
    await navigateBack()
  }],
  ['another page, while the network came back', async () => {
    await navigateTo({ url: '/pages/test/test' })
    changed('line')
    await navigateBack()
  }],
  ['another tab', async () => {
    openTab('client', '/pages/cart/cart')
    await settled()
    openTab('client', '/pages/index/index')
  }],
])('whoever returns to the home page from %s sees what was lost before, asked for once', async (_, leaveAndReturn) => {
  await openClient('/pages/test/test')
  storage.remove('PAGE_INDEX_INDEX')
  const asked = holdAnswers('default/index')
  await navigateTo({ url: '/pages/index/index' })
  await soon(() => expect(asked).toHaveLength(1))
  await asked[0]!.lose()
  await leaveAndReturn()
  await settled()
  expect(asked).toHaveLength(2)
  await asked[1]!.answer()
  await settled()
  expect(document.querySelector('.home')!.textContent).toContain('整点秒杀')
})
