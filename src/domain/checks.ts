import { isEmpty, toText } from './values'

/** One rule that a form must pass before it is sent. */
export interface Check<Form> {
  /** `filed` is the record under edit, as it was stored. */
  fails: (form: Form, filed?: Form | null) => boolean
  text: (form: Form) => string
  /** The `anchor` of the field concerned: its name, where the form has no reason for another. */
  anchor?: string
}

/** Checks are listed in the order the user meets them; only the first failure is shown. */
export function firstFailure<Form>(checks: readonly Check<Form>[], form: Form, filed?: Form | null) {
  const check = checks.find(({ fails }) => fails(form, filed))
  return check && { ...check, text: check.text(form) }
}

/** The field must be answered: 0 is an answer, an empty list is none. */
export function required<Form>(field: keyof Form, text: () => string): Check<Form> {
  return { fails: (form) => isEmpty(form[field]), text, anchor: String(field) }
}

/** Like `required`, but 0 is no answer either: no record has it for an id. */
export const filled = <Form>(field: keyof Form, text: () => string): Check<Form> => ({
  fails: (form) => !form[field],
  text,
  anchor: String(field),
})

/** A check that counts only for some forms. */
export const onlyIf = <Form>(applies: Check<Form>['fails'], check: Check<Form>): Check<Form> => ({
  ...check,
  fails: (form, filed) => applies(form, filed) && check.fails(form, filed),
})

/** A time that a new record takes from the clock. */
export const requiredTime = <Form>(field: keyof Form, text: () => string): Check<Form> =>
  onlyIf((_, filed) => !!filed, required(field, text))

/** For an amount: the one that a record was filed with is not held against today's rules. */
export const unlessFiled = <Form>(field: keyof Form, check: Check<Form>): Check<Form> =>
  onlyIf((form, filed) => !filed || toText(form[field]) !== toText(filed[field]), check)

/** For a form that shows each field's first failure beside that field. */
export type FieldChecks<Form> = { [Field in keyof Form]?: Check<Form>[] }
