import { toText } from '@/domain/values'
import { storage } from '@/platform/storage'

const STORAGE_KEY = 'b_im_font_scale'

export const IM_FONT_SIZE_OPTIONS = ['small', 'normal', 'large'] as const
export type ImFontSize = (typeof IM_FONT_SIZE_OPTIONS)[number]

/** @public */
export const DEFAULT_IM_FONT_SIZE: ImFontSize = 'normal'

/** @public */
export function normalizeImFontSize(value?: unknown): ImFontSize {
  const text = toText(value).trim().toLowerCase()
  return IM_FONT_SIZE_OPTIONS.find((size) => size === text) ?? DEFAULT_IM_FONT_SIZE
}

/** The text size of the messaging screens: a setting of the phone, not of the account. */
export const loadImFontSize = () => normalizeImFontSize(storage.get(STORAGE_KEY))

export function saveImFontSize(value: unknown): ImFontSize {
  const size = normalizeImFontSize(value)
  storage.set(STORAGE_KEY, size)
  return size
}

/**
 * The class for a messaging screen's root; `styles/imFont.css` gives it its sizes.
 * @public
 */
export const getImFontClass = (value?: unknown) => `im-font-${normalizeImFontSize(value)}`
