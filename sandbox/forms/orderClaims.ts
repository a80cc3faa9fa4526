/*
 * Defines the commission and reimbursement forms, whose amounts claimRules books in the filer's
 * wallet, each in a purse of its own.
 */
import { seedCommissions, seedReimbursements } from '../orders/linkedRecords.ts'
import { claimRules } from './claimRules.ts'
import { defineFamily } from './family.ts'

export const commissions = defineFamily({
  name: 'order-commission',
  formType: 9,
  seed: seedCommissions,
  ...claimRules('commission', 'commissionMoney'),
})

export const reimbursements = defineFamily({
  name: 'order-reimbursement',
  formType: 4,
  seed: seedReimbursements,
  ...claimRules('reimbursement', 'sumMoney'),
})
