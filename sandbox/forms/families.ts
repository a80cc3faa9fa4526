// Each family is defined in a file of its own and passed on from here.

export { pickUps } from '../handover/pickUp.ts'

export { returns } from '../handover/returns.ts'

export { changes } from '../handover/changes.ts'

export { expenses } from './expense.ts'

export { commissions, reimbursements } from './orderClaims.ts'

export { inspections } from './inspection.ts'

export { accidents, fines } from './incidents.ts'

export { parkings } from './parking.ts'

export { repairs } from './repair.ts'

export { refunds, vouchers } from './receipts.ts'

export { conditions } from './condition.ts'

export { settlements } from './settlement.ts'
