/*
 * Serves the customer list, paged by the query, from a per-tenant collection seeded with the
 * customers that the orders use.
 */
import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { page } from '../core/reply.ts'
import { customers } from '../orders/customers.ts'

const customerFile = defineCollection<{ id: number; customerName: string }>('customers', () => customers)

export function customerRoutes(api: Api) {
  api.get('/system/customer/list', ['system:customer:query', 'system:customer:list'], ({ tenant, query }) =>
    page(customerFile(tenant).rows, query),
  )
}
