import { shallowRef } from 'vue'
import { getProduct } from '@/api/erp/productApi'
import type { ErpProduct } from '@/domain/erp/records'
import { usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { routeNumber } from '../list/filters'

/** The product that the route names, to label the filter with. One that came without its name is looked up. */
export function useRouteProduct(pageAuthorized: boolean) {
  const id = routeNumber('productId')
  const name = usePage().query.productName
  const product = shallowRef<ErpProduct>(name ? { id, name } : {})

  async function fetchSelectedProduct(productId: number) {
    const before = product.value
    const found = await attempt(getProduct(productId))
    // Unless the user has picked another meanwhile.
    if (found.ok && product.value === before) product.value = found.value
  }

  if (pageAuthorized && id && !name) void fetchSelectedProduct(id)
  return product
}
