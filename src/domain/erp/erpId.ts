import { isBlank, toText, type Id } from '@/domain/values'

/** A route's id: null when there is none, and a number when that loses no digit. */
export function normalizeErpId(value: unknown): Id | null {
  const text = toText(value).trim()
  if (!text) return null
  return /^\d+$/.test(text) && Number.isSafeInteger(Number(text)) ? Number(text) : text
}

export const isSameErpId = (a: unknown, b: unknown) => !isBlank(a) && normalizeErpId(a) === normalizeErpId(b)
