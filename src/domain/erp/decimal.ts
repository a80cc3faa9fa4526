import { isBlank, toText } from '@/domain/values'

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i

/** For checks: 0 when empty, and NaN when it is no finite decimal, so that no comparison holds for it. */
export function readDecimal(value: unknown): number {
  if (isBlank(value)) return 0
  const text = toText(value).trim()
  return DECIMAL.test(text) && Number.isFinite(Number(text)) ? Number(text) : NaN
}

/** For bodies: the fallback stands for an empty or unreadable value. */
export function parseDecimal(value: unknown, fallback = 0): number {
  const number = readDecimal(value)
  return isBlank(value) || Number.isNaN(number) ? fallback : number
}

function decimalPlaces(number: number) {
  const [digits = '', exponent] = number.toExponential().split('e')
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent))
}

/** 0.3 less 0.1 is 0.2: the result has no more decimals than its terms. */
export function decimalDifference(from: unknown, less: unknown): number {
  const a = parseDecimal(from)
  const b = parseDecimal(less)
  const places = Math.min(100, Math.max(decimalPlaces(a), decimalPlaces(b)))
  return Number((a - b).toFixed(places))
}

/** The quantity or amount that is still open; never below 0. */
export const remainderOf = (total: unknown, done: unknown) => Math.max(0, decimalDifference(total, done))
