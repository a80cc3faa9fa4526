import type { ErpBill } from '@/domain/erp/records'
import { createBillApi, pageCall } from './billApi'

export const purchaseOrderApi = createBillApi('/erp/purchase-order')
/** @public */
export const {
  list: listPurchaseOrder,
  get: getPurchaseOrder,
  create: createPurchaseOrder,
  update: updatePurchaseOrder,
  updateStatus: updatePurchaseOrderStatus,
} = purchaseOrderApi

export const purchaseInApi = createBillApi('/erp/purchase-in')
/** @public */
export const {
  list: listPurchaseIn,
  get: getPurchaseIn,
  create: createPurchaseIn,
  update: updatePurchaseIn,
  updateStatus: updatePurchaseInStatus,
} = purchaseInApi

export const listPurchaseReturn = pageCall<ErpBill>('/erp/purchase-return')
