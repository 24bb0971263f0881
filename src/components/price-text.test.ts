// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import PriceText from './price-text.vue'

// The sign goes before amounts, ranges and unit prices, and replaces a "¥ " that is there. Texts
// that name their own unit stay as they are. Zero is a price; only empty and null give "--".
test.each([
  [59, '￥59'], ['59.90', '￥59.90'], ['￥12.00', '￥12.00'], ['¥ 12', '￥12'], ['1,299.00', '￥1,299.00'], [0, '￥0'],
  ['12.00-20.00', '￥12.00-20.00'], ['99.00起', '￥99.00起'], ['9.90/斤', '￥9.90/斤'],
  ['价格面议', '价格面议'], ['免费', '免费'], ['800积分', '800积分'], ['12元', '12元'], ['', '--'], [null, '--'],
])('%j reads %s', (value, text) => {
  const place = document.createElement('p')
  createApp(PriceText, { value }).mount(place)
  expect(place.textContent).toBe(text)
})
