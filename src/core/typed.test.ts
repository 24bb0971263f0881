/*
 * Runs typed and pasted samples through the readers of phones, codes, accounts, plain text and
 * amounts, and compares what each makes of them.
 */
import { expect, test } from 'vitest'
import { typedAccount, typedCode, typedNumber, typedPhone, typedText } from './typed'

// Spaces stay in a phone text that holds 16 digits or more, or a letter such as 点.
test.each([
  [typedPhone, '139 1234 5678', '13912345678'],
  [typedPhone, '\u202d+86 139-1234-5678\u202c', '13912345678'],
  [typedPhone, '１３９１２３４５６７８\u00a0', '13912345678'],
  [typedPhone, '021–6248 9907', '021-62489907'],
  [typedPhone, '+852 9123 4567', '+85291234567'],
  [typedPhone, '021 6248 9907 021 6248 9908', '021 6248 9907 021 6248 9908'],
  [typedPhone, '400 820 8820 9-21点', '400 820 8820 9-21点'],
  [typedCode, ' 12３ 456\n', '123456'],
  [typedCode, 'SF 1234 5678 90123', 'SF1234567890123'],
  [typedCode, 'SF1234567890123\n YT 7412096655031', 'SF1234567890123 YT 7412096655031'],
  [typedAccount, '139 1234 5678 ', '13912345678'],
  [typedAccount, 'Anna Li３ ', 'Anna Li3'],
  [typedText, '\u200b张 三（家） ', '张 三（家）'],
])('%o reads %j as %j', (read, text, meant) => {
  expect(read(text)).toBe(meant)
})

// A comma before exactly three digits gives NaN, as 1,299 could be 1.299 or 1299; in 1,299.00 the
// point settles it.
test.each([
  ['12,5', 12.5], ['12.50', 12.5], ['１２，５', 12.5], ['12。5', 12.5], ['３', 3], [' 1 299 ', 1299], ['￥8元', 8], ['1,299.00', 1299], ['-5', -5],
  ['1,299', NaN], ['1.299,00', NaN], ['1,2,3', NaN], ['1e3', NaN], ['abc', NaN], ['', NaN],
])('%j is the number %d', (text, meant) => {
  expect(typedNumber(text)).toBe(meant)
})
