import { FormStatus } from './record'

/** What a record in this status is open to, before anyone's rights are asked. */
export function reviewActions(status: number) {
  return {
    decide: status === FormStatus.pending || status === FormStatus.reReview,
    edit: status < FormStatus.settled && status !== FormStatus.approved,
    forceEdit: status === FormStatus.approved,
  }
}
