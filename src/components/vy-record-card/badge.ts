import type { Tone } from '../controls'

export interface RecordBadge {
  text: () => string
  tone?: Tone
  /** In place of a tone. */
  color?: string
}

/** By status. Each list has its own wording, and no badge for the statuses it leaves out. */
export type BadgeTable = Partial<Record<number, RecordBadge>>

export const badgeOf = (table: BadgeTable, { status }: { status?: number | null }) =>
  status == null ? undefined : table[status]
