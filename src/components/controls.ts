import { isBlank } from '@/domain/values'

export type Tone = 'neutral' | 'primary' | 'success' | 'warning' | 'danger'

export interface Choice<Value = string | number> {
  label: string
  value: Value
}

/** What every form row takes. */
export interface FormRowProps {
  label?: string
  required?: boolean
  hint?: string
  error?: string
  /** Puts the label beside the control; for short labels only. */
  inline?: boolean
  /** Its name in the form's checks, which scroll to it and mark it. */
  anchor?: string
}

export const formRowProps = (props: FormRowProps): FormRowProps => {
  const { label, required, hint, error, inline, anchor } = props
  return { label, required, hint, error, inline, anchor }
}

/** Ids and codes come as numbers from the server and as texts from routes; a blank matches nothing. */
export const isSameValue = (a: unknown, b: unknown) => !isBlank(a) && !isBlank(b) && String(a) === String(b)

/** The list without the value when it holds it, else with it. */
export const toggled = <Value>(values: readonly Value[], value: Value): Value[] =>
  values.some((held) => isSameValue(held, value))
    ? values.filter((held) => !isSameValue(held, value))
    : [...values, value]
