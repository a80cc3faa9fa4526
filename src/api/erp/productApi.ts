import type { ErpPage, ErpProduct } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { http, requestRecord } from '@/utils/request'
import { dataOf, pageCall } from './billApi'
import { simpleListCall } from './erpSimpleListApi'

const ROOT = '/erp/product'

export const listProduct = async (params: object): Promise<ErpPage<ErpProduct>> =>
  (await pageCall<ErpProduct>(ROOT)(params)) ?? { list: [], total: 0 }

/** An empty record when there is no such product, or the user may not read it. */
export const getProduct = async (id: Id): Promise<ErpProduct> =>
  (await dataOf(requestRecord<ErpProduct>({ url: `${ROOT}/get`, params: { id } }))) ?? {}

export const createProduct = (body: object) => dataOf(http.post<Id | null>(`${ROOT}/create`, body))

export const updateProduct = (body: object) => dataOf(http.put(`${ROOT}/update`, body))

export const listProductCategorySimple = simpleListCall('/erp/product-category')
export const listProductUnitSimple = simpleListCall('/erp/product-unit')
