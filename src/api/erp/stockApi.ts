import type { ErpStock, ErpStockRecord } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { http, type CallOptions } from '@/utils/request'
import { createBillApi, dataOf, pageCall } from './billApi'

export const stockInApi = createBillApi('/erp/stock-in')
export const stockOutApi = createBillApi('/erp/stock-out')
export const stockMoveApi = createBillApi('/erp/stock-move')
export const stockCheckApi = createBillApi('/erp/stock-check')

export const listStock = pageCall<ErpStock>('/erp/stock')

export const listStockRecord = pageCall<ErpStockRecord>('/erp/stock-record')

/** Null when the warehouse never held the product. A refusal rejects: a count would take it for a book of 0. */
export const getStockByProductWarehouse = (productId: Id, warehouseId: Id, options?: CallOptions) =>
  dataOf(http.record<ErpStock>('/erp/stock/get', { params: { productId, warehouseId }, ...options }))
