import type { Order } from '../../sandbox/orders/order.ts'
import { orderNumber } from '../../sandbox/orders/seed.ts'
import type { App } from './app.ts'
import type { TestOffice } from './office.ts'

/** The card of a seeded order's pick-up (取) or return (还). */
export const card = (app: App, id: number, task: '取' | '还') =>
  app.screen
    .getByRole('article', { name: orderNumber(id) })
    .filter({ has: app.page.getByText(task, { exact: true }) })

/** Adds copies of order 6, which nobody has taken: two more tasks for the pool each. */
export async function addFreeOrders(office: TestOffice, count: number) {
  const [model] = (await office.rows<Order>('orders')).filter(({ id }) => id === 6)
  const ids = Array.from({ length: count }, (_, index) => 100 + index)
  await office.insert(
    'orders',
    ids.map((id) => ({ ...model, id, orderId: orderNumber(id) })),
  )
}
