import { FormStatus } from '@/domain/form/record'
import { tr } from '@/locales'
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

const { pending, processing, approved, rejected, reReview } = FormStatus

const waiting: RecordBadge = { text: () => tr('待审核'), tone: 'primary' }

export const perTypeBadges: BadgeTable = {
  [pending]: waiting,
  [processing]: { text: () => tr('审核中'), tone: 'warning' },
  [approved]: { text: () => tr('审核通过'), tone: 'success' },
  [rejected]: { text: () => tr('审核不通过'), tone: 'danger' },
}

export const reviewBadges: BadgeTable = { ...perTypeBadges, [reReview]: waiting }
