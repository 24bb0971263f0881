import type { Amount } from '@/buying/goods/prices'
import { central } from '@/core/store'
import { isSet, numberOf, type Figure, type List } from '@/core/values'
import type { ShareRecord } from '@/platform/page'

/** What the screens of the points mall share. */

/** A coupon that can be had for points, with or without money. */
export interface PointsCoupon {
  id?: Figure
  name?: string
  sub_price?: Figure
  min_price?: Figure
  integral?: Figure
  price?: Figure
  /** What is left for everybody. */
  total_num?: Figure
  /** How many each shopper may exchange, and how many this one has. */
  user_num?: Figure
  num?: Figure
  /** 0: the shopper may still exchange it. */
  type?: Figure
  /** 1: it holds for some days from the exchange on, otherwise between two dates. */
  expire_type?: Figure
  expire_day?: Figure
  begin_time?: string
  end_time?: string
}

/** What the points mall answers to who wants to know its rules, and how the shopper's sign-ins stand. */
export interface PointsRules {
  register?: { continuation?: Figure } | null
  setting?: {
    register_integral?: Figure
    /** From so many days in a row on there is a reward. */
    register_continuation?: Figure
    register_reward?: Figure
    register_rule?: List<string>
    integral_shuoming?: List<{ title?: string, content?: string }>
  } | null
  registerTime?: List<string>
  today?: unknown
}

/** Whether the shopper has signed in today, which servers tell by a record, a flag or a date. */
export const isSigned = (today: unknown): boolean => isSet(today as Figure)

/** What something costs in points, and in money beside them. Where an answer leaves out one of them there is none of it. */
export const pointsPrice = (points: Figure | undefined, money: Figure | undefined): Amount =>
  ({ points: points || 0, unit: '积分', money: numberOf(money) > 0 ? money : undefined })

const home = 'pages/integral-mall/index/index'

/** Whoever shares something here offers the points mall's home. */
export const pointsMallShare = (): ShareRecord =>
  ({ path: '/' + home, title: central.titles.find(({ url }) => url === home)?.title || '积分商城' })
