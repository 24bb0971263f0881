// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, reactive } from 'vue'
import { tap } from '../../../tests/client'
import { equip } from '@/core/main'
import CustomForm from './custom-form.vue'

// Confirms the second field untouched to learn which date the picker offers, then turns the first
// field's picker to another day and cancels. The second field must offer the same date again, and
// the first must stay empty.
test('a date that was turned to and given up holds for no other field', async () => {
  const form = reactive({ list: ['送货日期', '备选日期'].map(name => ({ type: 'date', name, tip: name, default: '' })) })
  const app = createApp(CustomForm, { form })
  equip(app)
  app.mount(document.body.appendChild(document.createElement('div')))
  const dates = () => form.list.map(field => field.default)
  await tap('备选日期')
  await tap('确认')
  const [, first] = dates()
  // Emptied again, so that the second confirmation can't simply repeat a stored date.
  form.list[1]!.default = ''

  await tap('送货日期')
  const days = [...document.querySelectorAll<HTMLElement>('.van-picker-column')].at(-1)!.querySelectorAll('li')
  days[days.length - 1]!.click()
  await tap('取消')
  await tap('备选日期')
  await tap('确认')
  expect(first).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect(dates()).toEqual(['', first])
  app.unmount()
})
