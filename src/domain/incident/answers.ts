/*
 * Holds the yes-or-no answers of a form: the choices, their reading and the blank start.
 */
import { toNumber } from '@/domain/values'
import { tr } from '@/locales'

/** 1 yes, 0 no, null unanswered. */
export type Answer = 0 | 1 | null

export const yesOrNo = [
  { value: 1, label: 'YES' },
  { value: 0, label: 'NO' },
] as const

/**
 * Any number other than 0 is a yes, not just 1.
 */
export const isYes = (answer: unknown) => toNumber(answer) !== 0

export const answerText = (answer: unknown) => (isYes(answer) ? tr('是') : tr('否'))

/**
 * Items with the fields `a` and `b` give `{ a: null, b: null }`.
 */
export const unanswered = <Field extends string>(items: readonly { field: Field }[]) =>
  Object.fromEntries(items.map(({ field }) => [field, null])) as Record<Field, Answer>
