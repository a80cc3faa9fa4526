import { toNumber, type Id } from '@/domain/values'

// Rows and frames are written by other people's devices, so any field may hold anything.

const isScalar = (value: unknown) => typeof value === 'string' || typeof value === 'number'

/** A text or a number as text; empty for anything else. */
export const textOf = (value: unknown): string => (isScalar(value) ? String(value) : '')

/** A number or a numeric text as a number; 0 for anything else. */
export const numberOf = (value: unknown): number => (isScalar(value) ? toNumber(value) : 0)

/** An id as it was given, or null. */
export const idOf = (value: unknown): Id | null => (isScalar(value) && value !== '' ? value : null)

/** Digits as a number, or as they are when a number would round them into another id. Null for anything else. */
export function numericIdOf(value: unknown): Id | null {
  const digits = textOf(value)
  if (!/^\d+$/.test(digits)) return null
  return Number.isSafeInteger(Number(digits)) ? Number(digits) : digits
}

/** Ids come as numbers or as texts, and are the same when their texts are. */
export const isSameId = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Negative, 0 or positive; null when either id is missing. Long ids do not fit a number. */
export function compareMessageIds(one: unknown, other: unknown): number | null {
  const [a, b] = [textOf(one), textOf(other)]
  if (!a || !b) return null
  if (a.length !== b.length && /^\d+$/.test(a + b)) return a.length - b.length
  return Number(a > b) - Number(a < b)
}

export const isIdAtMost = (id: unknown, limit: unknown) => (compareMessageIds(id, limit) ?? 1) <= 0
