import { spaced, t, tr } from '@/locales'
import { toText } from './values'

/** Groups the thousands of the whole part; 0, the empty text and a missing value come back as given. */
export function formatNumberWithCommas<Value extends number | string | null | undefined>(
  value: Value,
): Value | string {
  if (!value) return value
  const [whole = '', ...fraction] = String(value).split('.')
  return [whole.replace(/(?<digit>\d)(?=(\d{3})+(?!\d))/g, '$<digit>,'), ...fraction].join('.')
}

/** "23100 JPY"; a missing amount reads as 0. */
export const formatYen = (amount: unknown) => `${toText(amount).trim() || 0} JPY`

export const dayUnit = (count: unknown) => (Number(count) === 1 ? t('common.day') : t('common.days'))

/** Staff know an order by the end of its number, which the forms highlight. */
export const splitLastFiveChars = (text: string) => ({ prefix: text.slice(0, -5), lastFive: text.slice(-5) })

const MATCH_TYPE_LABELS = [
  '未匹配',
  '同车型匹配',
  '同车组匹配',
  '升级匹配',
  '挪车同车型匹配',
  '挪车同车组匹配',
  '挪车升级匹配',
  '缺车',
  '人工派车',
  '订单不匹配',
]

/** How the car of an order was chosen. */
export const formatMatchType = (type: unknown): string | undefined =>
  typeof type === 'number' ? MATCH_TYPE_LABELS[type] : undefined

/** One or two chosen names in full, more as a count of `unit`. */
export const summarizeChoice = (names: readonly string[], unit: string) =>
  names.length > 2 ? spaced(tr('已选'), names.length, unit) : names.join('、')

/** A figure with its unit straight after it; nothing for a missing figure. */
export const withUnit = (figure: unknown, unit: string) => (toText(figure) ? toText(figure) + unit : '')

/** A count as a badge shows it: "0" to "99", then "99+". */
export const formatCountBadge = (count: number) => (count > 99 ? '99+' : String(Math.max(count, 0)))
