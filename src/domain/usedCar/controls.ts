import type { OptionEntry } from '@/domain/enums/lookups'

interface Labelled {
  field: string
  label: string
}

/** The kind `number` only chooses the keyboard: what was typed is saved as text, unless `isConverted`. */
interface Input extends Labelled {
  kind: 'text' | 'number'
  /** A text that begins with a number is saved as that number. */
  isConverted?: boolean
}

/** Holds "1" or "0". */
interface YesNo extends Labelled {
  kind: 'yesNo'
}

interface Choice extends Labelled {
  kind: 'choice'
  options: OptionEntry[]
}

export type Control = Input | YesNo | Choice

export interface Section {
  title: string
  controls: Control[]
}

export const text = (field: string, label: string): Input => ({ kind: 'text', field, label })
export const number = (field: string, label: string): Input => ({ kind: 'number', field, label })
export const converted = (input: Input): Input => ({ ...input, isConverted: true })
export const yesNo = (field: string, label: string): YesNo => ({ kind: 'yesNo', field, label })
export const choice = (field: string, label: string, options: OptionEntry[]): Choice => ({
  kind: 'choice',
  field,
  label,
  options,
})

export const section = (title: string, controls: Control[]): Section => ({ title, controls })
