import { seedAccidents, seedCommissions, seedFines, seedReimbursements } from '../orders/linkedRecords.ts'
import { defineFamily } from './family.ts'

// A family with rules or seeds of its own is defined in a file of its own and passed on from here.

export { pickUps } from '../handover/pickUp.ts'

export { returns } from '../handover/returns.ts'

export { changes } from '../handover/changes.ts'

export const expenses = defineFamily({ name: 'day-expense', formType: 3 })

export const reimbursements = defineFamily({
  name: 'order-reimbursement',
  formType: 4,
  seed: seedReimbursements,
})

export const inspections = defineFamily({ name: 'inspection', formType: 5 })

export const accidents = defineFamily({ name: 'order-accident', formType: 6, seed: seedAccidents })

export { parkings } from './parking.ts'

export const fines = defineFamily({ name: 'order-fine', formType: 8, seed: seedFines })

export const commissions = defineFamily({ name: 'order-commission', formType: 9, seed: seedCommissions })

export const repairs = defineFamily({ name: 'maintenance', formType: 10 })

export const vouchers = defineFamily({ name: 'voucher', formType: 13, isOlder: true })

export const refunds = defineFamily({ name: 'refund', formType: 15, isOlder: true })

export const settlements = defineFamily({ name: 'settlement' })
