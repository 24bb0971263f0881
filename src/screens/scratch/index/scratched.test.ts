/*
 * Checks when a card counts as scratched open: places of the finger are gathered into one box,
 * whose width and height are then held against the card's size.
 */
import { expect, test } from 'vitest'
import { isOpen, widen, type Box } from './scratched'

const size = { width: 300, height: 160 }
type Place = [x: number, y: number]
const rub = (...places: Place[]) => places.reduce<Box | undefined>((box, [x, y]) => widen(box, x, y, size), undefined)

// The limit is 0.4 of 300 = 120 across and 0.4 of 160 = 64 down, and it must be exceeded. From 28
// to 148 is exactly 120 and stays shut; 149 opens. At the edge, -90 is held at 0 and 120 becomes
// 112, so that box is too narrow.
test.each<[string, Place[], boolean]>([
  ['one place', [[150, 80]], false],
  ['a line across', [[10, 80], [290, 80]], false],
  ['exactly two fifths of the width', [[28, 20], [148, 140]], false],
  ['a little more', [[28, 20], [149, 140]], true],
  ['two strokes far apart', [[40, 30], [60, 120], [240, 30], [250, 60]], true],
  ['places beyond the edge count as the edge', [[-90, 20], [120, 140]], false],
])('%s', (_, places, open) => {
  expect(isOpen(rub(...places), size)).toBe(open)
})

test('nothing is open before a finger has moved', () => { expect(isOpen(undefined, { width: 0, height: 0 })).toBe(false) })
