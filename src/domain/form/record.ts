import type { Id } from '@/domain/values'

export const FormStatus = {
  pending: 0,
  processing: 1,
  approved: 2,
  rejected: 3,
  /** Rejected, edited and filed again. */
  reReview: 4,
  settled: 5,
  reversed: 9,
} as const

/**
 * What every reviewed form shares. A form that is not saved yet lacks most of it, and a saved one
 * carries more than its type names: records go back to the server whole.
 */
export interface FormRecord {
  id?: Id | null
  status?: number | null
  checkRemark?: string | null
  reviewerUserId?: Id | null
  reviewerNickName?: string | null
  /** Who filled in the form. */
  nickName?: string | null
  createTime?: string | null
  updateTime?: string | null
  /** The rental order's number. */
  orderId?: string | null
  carId?: Id | null
  carNumber?: string | null
  remark?: string | null
  /** Attached to a filed handover from its own page; no form changes them. */
  invoicePhoto?: string[]
}

export interface ReviewDecision {
  status: typeof FormStatus.approved | typeof FormStatus.rejected
  checkRemark: string
  reviewerUserId: Id
  reviewerNickName: string
}

/** A reversed record makes room for another. */
export const isStanding = <Form extends { status?: unknown }>(record?: Form | null): record is Form =>
  !!record && Number(record.status) !== FormStatus.reversed

/** The status with which an edited record is filed again. */
export const statusAfterEdit = (status: unknown) =>
  Number(status) === FormStatus.rejected ? FormStatus.reReview : FormStatus.pending
