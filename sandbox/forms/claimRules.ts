import type { Tenant } from '../core/collection.ts'
import { staff } from '../core/staff.ts'
import { purses, type Purse } from '../core/wallets.ts'
import { FormStatus, type FamilyRules, type FormRow } from './family.ts'

/** A claim waits in its filer's wallet, and can be settled once it is approved. */
export function claimRules(purse: Purse, amountField: string): FamilyRules {
  const { settable, inReview } = purses[purse]

  /** Adds the claim to the balance that its status counts in, or with -1 takes it out again. */
  function book(tenant: Tenant, row: FormRow, sign: 1 | -1, status = row.status) {
    const filer = staff(tenant).find(row.operUserId)
    if (!filer) return
    const amount = sign * (Number(row[amountField]) || 0)
    if (status === FormStatus.approved) filer[settable] += amount
    // The seeded figures are not the sums of the seeded claims, so deciding one of those may take off too much.
    if (status === FormStatus.pending || status === FormStatus.reReview)
      filer[inReview] = Math.max(0, filer[inReview] + amount)
  }

  return {
    beforeSave({ tenant, body }, stored) {
      if (stored) book(tenant, stored, -1)
      return { [amountField]: Number(body[amountField]) || 0 }
    },
    afterCreate: (row, { tenant }) => book(tenant, row, 1),
    afterUpdate: (row, { tenant }) => book(tenant, row, 1),
    afterDecision(row, { tenant }) {
      book(tenant, row, -1, FormStatus.pending)
      book(tenant, row, 1)
    },
  }
}
