import { seedAccidents, seedCommissions, seedFines, seedReimbursements } from '../orders/linkedRecords.ts'
import { defineFamily } from './family.ts'

// A family with rules or seeds of its own is defined in a file of its own and passed on from here.

export { pickUps } from '../handover/pickUp.ts'

export { returns } from '../handover/returns.ts'

export { changes } from '../handover/changes.ts'

export { expenses } from './expense.ts'

export const reimbursements = defineFamily({
  name: 'order-reimbursement',
  formType: 4,
  seed: seedReimbursements,
})

export { inspections } from './inspection.ts'

export const accidents = defineFamily({ name: 'order-accident', formType: 6, seed: seedAccidents })

export { parkings } from './parking.ts'

export const fines = defineFamily({ name: 'order-fine', formType: 8, seed: seedFines })

export const commissions = defineFamily({ name: 'order-commission', formType: 9, seed: seedCommissions })

export { repairs } from './repair.ts'

export const vouchers = defineFamily({ name: 'voucher', formType: 13, isOlder: true })

export const refunds = defineFamily({ name: 'refund', formType: 15, isOlder: true })

export { conditions } from './condition.ts'

export const settlements = defineFamily({ name: 'settlement' })
