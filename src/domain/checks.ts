/** One rule that a form must pass before it is sent. */
export interface Check<Form> {
  fails: (form: Form) => boolean
  text: (form: Form) => string
  /** The `data-anchor` of the field to bring into view. */
  anchor?: string
}

/** Checks are listed in the order the user meets them; only the first failure is shown. */
export function firstFailure<Form>(checks: readonly Check<Form>[], form: Form) {
  const check = checks.find(({ fails }) => fails(form))
  return check && { text: check.text(form), anchor: check.anchor }
}
