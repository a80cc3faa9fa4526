import type { ErpBill } from '@/domain/erp/records'
import { createBillApi, pageCall } from './billApi'

export const saleOrderApi = createBillApi('/erp/sale-order')
/** @public */
export const {
  list: listSaleOrder,
  get: getSaleOrder,
  create: createSaleOrder,
  update: updateSaleOrder,
  updateStatus: updateSaleOrderStatus,
} = saleOrderApi

export const saleOutApi = createBillApi('/erp/sale-out')
/** @public */
export const {
  list: listSaleOut,
  get: getSaleOut,
  create: createSaleOut,
  update: updateSaleOut,
  updateStatus: updateSaleOutStatus,
} = saleOutApi

export const listSaleReturn = pageCall<ErpBill>('/erp/sale-return')
