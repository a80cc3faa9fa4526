import { spaced, tr } from '@/locales'
import type { Check } from './checks'
import { toText } from './values'

const PLAIN = /^-?(\d+\.?\d*|\.\d+)$/
const WITH_THOUSANDS = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/

/**
 * A typed number in plain digits, "" when nothing was typed and null for text that is no number. Only its
 * spelling changes: a yen sign before it, the full-width forms of a Japanese keyboard, and thousands commas in their
 * right places.
 */
export function numberText(typed: unknown): string | null {
  const text = toText(typed)
    .replace(/[！-～]/g, (wide) => wide.normalize('NFKC'))
    .trim()
    .replace(/^[¥￥]\s*(?=.)/, '')
    .replace(/^[−ー]/, '-')
    .replace('。', '.')
  if (WITH_THOUSANDS.test(text)) return text.replaceAll(',', '')
  return text === '' || PLAIN.test(text) ? text : null
}

export const badNumberText = (label: string) => spaced(label, tr('格式不正确'))

/** Refuses text that is no number. On a save page every `vy-number-field` does so by itself. */
export const numeric = <Form>(field: keyof Form, label: () => string): Check<Form> => ({
  fails: (form) => numberText(form[field]) === null,
  text: () => badNumberText(label()),
  anchor: String(field),
})
