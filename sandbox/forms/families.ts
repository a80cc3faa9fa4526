import { seedAccidents, seedFines } from '../orders/linkedRecords.ts'
import { defineFamily } from './family.ts'

// A family with rules or seeds of its own is defined in a file of its own and passed on from here.

export { pickUps } from '../handover/pickUp.ts'

export { returns } from '../handover/returns.ts'

export { changes } from '../handover/changes.ts'

export { expenses } from './expense.ts'

export { commissions, reimbursements } from './orderClaims.ts'

export { inspections } from './inspection.ts'

export const accidents = defineFamily({ name: 'order-accident', formType: 6, seed: seedAccidents })

export { parkings } from './parking.ts'

export const fines = defineFamily({ name: 'order-fine', formType: 8, seed: seedFines })

export { repairs } from './repair.ts'

export { refunds, vouchers } from './receipts.ts'

export { conditions } from './condition.ts'

export { settlements } from './settlement.ts'
