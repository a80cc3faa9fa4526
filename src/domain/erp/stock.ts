/*
 * Words stock figures for display: a level becomes a coloured tag, a kind of movement becomes a
 * labelled tag, and a quantity becomes a signed text. Input that is missing or not known gets a
 * fallback here, so a list can pass on what it received.
 */
import { toNumber } from '@/domain/values'
import { tr } from '@/locales'
import { formatCount, type ErpTag } from './display'

const LOW_STOCK = 5

export function stockLevelTag(count: unknown): ErpTag {
  const held = toNumber(count)
  // Has to come before the low level, whose test a zero or negative stock would pass too. Exactly
  // 5 is still low, 5.01 is not.
  if (held <= 0) return { label: tr('缺货'), type: 'danger' }
  return held <= LOW_STOCK ? { label: tr('偏低'), type: 'warning' } : { label: tr('在库'), type: 'success' }
}

/** What may move stock, in the order of the filter's chips. */
export const bizTypeOptions = (): (ErpTag & { value: number })[] => [
  { value: 10, label: tr('其它入库'), type: 'success' },
  { value: 20, label: tr('其它出库'), type: 'warning' },
  { value: 30, label: tr('调拨入库'), type: 'primary' },
  { value: 32, label: tr('调拨出库'), type: 'primary' },
  { value: 40, label: tr('盘盈入库'), type: 'success' },
  { value: 42, label: tr('盘亏出库'), type: 'warning' },
  { value: 50, label: tr('销售出库'), type: 'warning' },
  { value: 52, label: tr('维修出库'), type: 'danger' },
  { value: 60, label: tr('销售退货'), type: 'success' },
  { value: 70, label: tr('采购入库'), type: 'success' },
  { value: 80, label: tr('采购退货'), type: 'warning' },
]

export function bizTypeTag(bizType: unknown): ErpTag {
  // Compared strictly: the text "32" would find nothing and get the general label with type
  // 'info'.
  const known = bizTypeOptions().find(({ value }) => value === bizType)
  return { label: known?.label ?? tr('业务流水'), type: known?.type ?? 'info' }
}

/** "+3.00", "-3.00" or "0.00". */
export const formatSignedCount = (count: unknown) => `${toNumber(count) > 0 ? '+' : ''}${formatCount(count)}`
