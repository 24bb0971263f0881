/*
 * Checks which steps `stepsOf` offers in each state of an order, and how `stateText` words one
 * that isn't sent yet.
 */
import { expect, test } from 'vitest'
import { stateText, stepsOf, type GroupOrder } from './order'

/**
 * `stepsOf` reads this flag from the first goods only; without it neither refund nor after-sales
 * is offered.
 */
const returnable = { order_refund_enable: 1 }

test.each<[string, GroupOrder, ReturnType<typeof stepsOf>]>([
  ['that waits for friends', { status: 2 }, ['invite']],
  ['that is to be sent', { status: '3', goods_list: [returnable] }, ['refund']],
  ['that is to be fetched', { status: 3, apply_delete: '0', offline: 2, goods_list: [returnable] }, ['code', 'refund']],
  ['on its way', { status: 3, is_send: 1, goods_list: [returnable] }, ['confirm', 'afterSales']],
  ['on its way, with a request', { status: 3, is_send: 1, apply_delete: 1, goods_list: [returnable] }, []],
  ['that is taken back', { status: 3, apply_delete: 2, goods_list: [returnable] }, []],
])('an order %s, without the fields that are 0', (_, order, steps) => {
  // `toEqual` compares the sequence, too, so reordering the table in `stepsOf` breaks these cases.
  expect(stepsOf(order)).toEqual(steps)
})

test.each([['1', '请等待配送'], ['2', '请到店自提']])('an order that is had the way %s says "%s"', (offline, words) => {
  expect(stateText({ status: 3, offline })).toBe(words)
})
