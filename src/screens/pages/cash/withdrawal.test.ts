/*
 * Checks, without opening a page, how a typed withdrawal is judged and what is then sent. The
 * table follows the order of the checks in complaint, and the last test looks at the amount and
 * the account that order returns.
 */
import { expect, test } from 'vitest'
import { complaint, order, type Way } from './withdrawal'

const nobody = { name: '', mobile: '', bank_name: '' }
const zhang = { name: '张三', mobile: '6222 0210', bank_name: '' }

// 0.001 comes to no whole cent and counts as nothing typed, while -5 gets as far as the lower
// limit. 1000 passes only if 1,299.00 is read with its thousands.
test.each<[cash: string, most: string, way: Way | undefined, account: typeof nobody, says: string | undefined]>([
  ['', '80.00', 'plain', nobody, '请输入提现金额'],
  ['0.001', '80.00', 'plain', nobody, '请输入提现金额'],
  ['80.01', '80.00', 'plain', nobody, '提现金额不能超过80.00元'],
  ['80', '80.00', 'plain', nobody, undefined],
  ['1000', '1,299.00', 'plain', nobody, undefined],
  ['0.99', '80.00', 'plain', nobody, '提现金额不能低于1元'],
  ['-5', '80.00', 'plain', nobody, '提现金额不能低于1元'],
  ['5', '80.00', undefined, nobody, '请选择提现方式'],
  ['5', '80.00', 'wechat', nobody, '姓名不能为空'],
  ['5', '80.00', 'alipay', { ...zhang, mobile: ' ' }, '账号不能为空'],
  ['5', '80.00', 'bank', zhang, '开户行不能为空'],
  ['5', '80.00', 'alipay', zhang, undefined],
])('%s of %s by %s: %s', (cash, most, way, account, says) => {
  expect(complaint({ cash, most, least: 1, way, account })).toBe(says)
})

test('only what the way needs is sent', () => {
  const account = { ...zhang, bank_name: '招商银行' }
  // 1.999 is rounded to 200 cents and sent as 2; the bank is blanked, as alipay doesn't ask for
  // it.
  expect(order({ cash: '1.999', most: 80, way: 'alipay', account })).toEqual({ ...zhang, cash: 2 })
  expect(order({ cash: '12,5', most: 80, way: 'plain', account })).toEqual({ ...nobody, cash: 12.5 })
  expect(order({ cash: '5', most: 80, way: 'plain', account })).toEqual({ ...nobody, cash: 5 })
})
