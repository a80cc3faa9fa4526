import { isBlank } from '@/domain/values'

/** A form, or a row of one, in which the app enters values that the user may change. */
export interface Proposing {
  /** The fields whose value is still the app's own. They are never sent. */
  proposed?: readonly string[]
}

/** Enters the app's values where a field is empty or still holds an earlier proposal. What was typed or loaded stays. */
export function propose<Form extends Proposing>(form: Form, values: Partial<Form>): Form {
  const { proposed = [] } = form
  const open = Object.entries(values).filter(
    ([field]) => proposed.includes(field) || isBlank(form[field as keyof Form]),
  )
  const fields = new Set([...proposed, ...open.map(([field]) => field)])
  return { ...form, ...Object.fromEntries(open), proposed: [...fields] }
}

/** Enters what the user typed or chose. No later proposal takes its place. */
export const enter = <Form extends Proposing>(form: Form, values: Partial<Form>): Form => ({
  ...form,
  ...values,
  proposed: form.proposed?.filter((field) => !(field in values)),
})
