// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { linkTo } from './share'

test('a shared link says nothing of how the shopper came', () => {
  history.replaceState(null, '', '/mall/?code=secret#/pages/user/user')
  expect(linkTo('/pages/goods/goods?id=1')).toBe(location.origin + '/mall/#/pages/goods/goods?id=1')
})
