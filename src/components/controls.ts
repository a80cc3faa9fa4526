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
