// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { splitAddress } from '@/platform/stack'
import { address, readRecord, readScene, readText, sameAddress } from './address'

/**
 * The signs &, #, %, = and the space would break a query if they weren't encoded.
 */
const choice = { attr: [{ name: '颜色 & 款式 #1', value: '100% 棉=a' }], number: 2 }

// A number comes back as text and an undefined field is left out. The half-encoded record fails as
// JSON at first and is read after decoding. `sameAddress` gets the options still encoded, so
// nothing is encoded twice.
test('a record survives the way through an address, and comes back from a plain one', () => {
  const { route, options } = splitAddress(address('/pages/web/web', { goods_info: choice, id: 7, none: undefined }))
  expect({ route, ...options, goods_info: readRecord(options.goods_info) }).toEqual({ route: 'pages/web/web', id: '7', goods_info: choice })
  expect(readRecord(JSON.stringify(choice))).toEqual(choice)
  expect(readRecord('[{%22name%22:%22%E6%A3%89%22}]')).toEqual([{ name: '棉' }])
  expect(readRecord('{broken')).toBeUndefined()
  expect(sameAddress({ route, options })).toBe(address('/pages/web/web', { goods_info: choice, id: 7 }))
})

// "%2525" becomes "%25" and no further. A text with "://" counts as decoded already, and a broken
// sequence comes back unchanged.
test.each([
  ['https%3A%2F%2Fa.b%2F%3Fx%3D1%26y%3D%2525', 'https://a.b/?x=1&y=%25'],
  ['https://a.b/?x=%26', 'https://a.b/?x=%26'],
  ['%E0%A4%A', '%E0%A4%A'],
  [undefined, ''],
])('a text is decoded once: %s', (text, expected) => expect(readText(text)).toBe(expected))

// Both pairs of separators are read, and the unknown name `x` is dropped.
test.each([
  ['uid%3A7%2Cgid%3A12', { uid: '7', gid: '12' }],
  ['uid=7&gid=12&x=1', { uid: '7', gid: '12' }],
  ['whatever', {}],
])('a scanned code %s', (scene, expected) => expect(readScene(scene)).toEqual(expected))
