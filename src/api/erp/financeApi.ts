import { createBillApi } from './billApi'

export const financeReceiptApi = createBillApi('/erp/finance-receipt')
/** @public */
export const {
  list: listFinanceReceipt,
  get: getFinanceReceipt,
  create: createFinanceReceipt,
  update: updateFinanceReceipt,
  updateStatus: updateFinanceReceiptStatus,
} = financeReceiptApi

export const financePaymentApi = createBillApi('/erp/finance-payment')
/** @public */
export const {
  list: listFinancePayment,
  get: getFinancePayment,
  create: createFinancePayment,
  update: updateFinancePayment,
  updateStatus: updateFinancePaymentStatus,
} = financePaymentApi
