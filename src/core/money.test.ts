// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { expectMoney } from './money'

test('a block and a level end with an answer that leaves them out, unless that tells of the money alone; a distributor stays one', () => {
  const before = { id: 1, access_token: 'token', money: '9.00', integral: 5, blacklist: 1, level_name: '金卡会员', is_distributor: 1 }
  storage.set('USER_INFO', before)
  // A question for the money alone resets no other field, so the block and the level stay though
  // the answer leaves them out.
  expectMoney('money')({ money: '8.00' })
  expect(storage.get('USER_INFO')).toEqual({ ...before, money: '8.00' })
  // Here the defaults go in first and the answer over them: money becomes '7.00', not '0.00'.
  // is_distributor has no default and is kept.
  expectMoney()({ money: '7.00' })
  expect(storage.get('USER_INFO')).toEqual({ ...before, money: '7.00', integral: 0, blacklist: 0, level_name: '' })
})
