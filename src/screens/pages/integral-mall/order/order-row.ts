import type { Attribute } from '@/buying/attribute-list.vue'
import type { OrderRow } from '@/buying/orders/order-row'
import type { Figure, List } from '@/core/values'

/** The one goods of a points order. */
export interface OrderedGoods { pic?: string, goods_name?: string, attr?: List<Attribute>, num?: Figure }

/** Its `pay_price` is what it costs beside the points. */
export interface PointsOrder extends OrderRow { detail?: OrderedGoods | null, integral?: Figure }
