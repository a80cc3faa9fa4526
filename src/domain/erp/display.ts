import { toNumber, toText } from '@/domain/values'
import { tr } from '@/locales'

export type ErpTagType = 'info' | 'primary' | 'success' | 'warning' | 'danger'

export interface ErpTag {
  label: string
  type: ErpTagType
}

export interface ErpInfoItem {
  label: string
  value: unknown
}

export interface ErpFooterAction {
  key: 'approve' | 'reverse-audit' | 'cancel' | 'save'
  label: string
  type: 'primary' | 'info' | 'warning'
  plain?: boolean
  disabled?: boolean
  loading?: boolean
}

export const formatCount = (value: unknown) => toNumber(value).toFixed(2)

export const formatCurrency = (value: unknown) => `¥${formatCount(value)}`

/** Cut as text, so that no time zone can shift it. Lists pass "--" for a missing time. */
export const formatDateTime = (time: unknown, missing = '-') =>
  toText(time).replace('T', ' ').slice(0, 16) || missing

/** "6.00 件" */
export const formatQuantity = (count: unknown, unit?: string | null) =>
  `${formatCount(count)} ${unit || tr('件')}`

/** How far receiving, delivering or returning has come. */
export function flowTag(doneCount: unknown, totalCount: unknown): ErpTag {
  const done = toNumber(doneCount)
  const total = toNumber(totalCount)
  if (done <= 0) return { label: tr('未开始'), type: 'info' }
  if (total > 0 && done >= total) return { label: tr('已完成'), type: 'success' }
  return { label: tr('部分完成'), type: 'primary' }
}
