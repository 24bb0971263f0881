import { typedText } from '@/core/typed'
import type { Figure } from '@/core/values'
import type { Region } from '@/screens/pages/address-edit/districts'

/** What a shop tells the mall about itself, as the server keeps it. */
export interface ShopFacts {
  realname?: string
  tel?: Figure
  name?: string
  address?: string
  service_tel?: Figure
  /** The field of trade. */
  mch_common_cat_id?: Figure
  mch_common_cat_name?: string
  province_id?: Figure
  city_id?: Figure
  district_id?: Figure
}

export interface Trade { id: Figure, name?: string }

/** The same, as the shopper fills it in. */
export type ShopForm = Record<keyof ShopFacts, string>

/** A form that starts from what the server knows. It may tell the region in a record of its own. */
export function shopForm(facts: ShopFacts = {}, region?: Partial<Region> | null): ShopForm {
  const text = (value: Figure | null | undefined) => String(value ?? '')
  const { province, city, district } = region ?? {}
  return {
    realname: text(facts.realname), tel: text(facts.tel), name: text(facts.name), address: text(facts.address),
    service_tel: text(facts.service_tel),
    mch_common_cat_id: text(facts.mch_common_cat_id), mch_common_cat_name: text(facts.mch_common_cat_name),
    province_id: text(province?.id ?? facts.province_id), city_id: text(city?.id ?? facts.city_id),
    district_id: text(district?.id ?? facts.district_id),
  }
}

/** What is sent. Phones have no form ids. */
export const fieldsOf = ({ mch_common_cat_name: _, ...fields }: ShopForm) =>
  ({ ...Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, typedText(String(value))])), form_id: '' })
