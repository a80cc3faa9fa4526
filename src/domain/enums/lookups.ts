import { toText } from '@/domain/values'

const FALLBACK_COLOR = '#64748b'

export interface OptionEntry<Value = number> {
  label: string
  value: Value
}

export interface ColoredEntry extends OptionEntry {
  color: string
}

/** The server sends the same value now as a number and now as text. */
const matches = (field: unknown, probe: unknown) => toText(field).trim() === toText(probe).trim()

/** Lookups over a list that is read anew at every call. */
export function optionLookups<Value>(entries: () => readonly OptionEntry<Value>[]) {
  return {
    getLabel: (value: unknown) => entries().find((entry) => matches(entry.value, value))?.label ?? null,
    getValue: (label: unknown) => entries().find((entry) => matches(entry.label, label))?.value ?? null,
  }
}

export function optionTable<Value>(rows: [value: Value, label: string][]) {
  const data = rows.map(([value, label]): OptionEntry<Value> => ({ label, value }))
  return { data, ...optionLookups(() => data) }
}

export function coloredTable<Entry extends ColoredEntry>(data: Entry[]) {
  return {
    data,
    ...optionLookups(() => data),
    getColor: (value: unknown) => data.find((entry) => matches(entry.value, value))?.color ?? FALLBACK_COLOR,
  }
}

/** A table of record templates, whose key is a field of the record and not `value`. */
export function templateTable<Key extends string, Entry extends Record<Key, number> & { label: string }>(
  key: Key,
  data: Entry[],
) {
  return {
    data,
    getLabel: (value: unknown) => data.find((entry) => toText(entry[key]) === toText(value))?.label ?? '',
    getValue: (label: unknown) => data.find((entry) => matches(entry.label, label))?.[key] ?? null,
  }
}
