import type { ErpPage, ErpProduct } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { createRecordCalls, pageCall } from './billApi'
import { simpleListCall } from './erpSimpleListApi'

export const productApi = createRecordCalls<ErpProduct>('/erp/product')
export const { create: createProduct, update: updateProduct } = productApi

export const listProduct = async (params: object): Promise<ErpPage<ErpProduct>> =>
  (await pageCall<ErpProduct>(productApi.root)(params)) ?? { list: [], total: 0 }

/** An empty record when there is no such product, or the user may not read it. */
export const getProduct = async (id: Id): Promise<ErpProduct> => (await productApi.get(id)) ?? {}

export const listProductCategorySimple = simpleListCall('/erp/product-category')
export const listProductUnitSimple = simpleListCall('/erp/product-unit')
