import type { VoucherForm } from '@/domain/claim/voucher'
import { createFormApi } from './createFormApi'

export const voucherApi = createFormApi<VoucherForm>('/form/voucher')

export const {
  add: addVoucher,
  update: updateVoucher,
  get: getVoucher,
  list: listVoucher,
  reviewer: reviewerVoucher,
  // Despite its name, it reads the order's receipt.
  getBy: getFineBy,
} = voucherApi
