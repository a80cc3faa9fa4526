import type { Order } from '../../sandbox/orders/order.ts'
import { orderNumber } from '../../sandbox/orders/seed.ts'
import type { App } from './app.ts'
import type { TestOffice } from './office.ts'

export const ORDER_LIST = '/pages/order/index'

export const cards = (app: App) => app.screen.getByRole('article')

/** The card of a seeded order's pick-up (取) or return (还). */
export const card = (app: App, id: number, task: '取' | '还') =>
  app.screen
    .getByRole('article', { name: orderNumber(id) })
    .filter({ has: app.page.getByText(task, { exact: true }) })

export const tab = (app: App, name: string) => app.screen.getByRole('tab', { name })

/** The value of a detail row. */
export const row = (app: App, label: string) =>
  app.screen.locator('dl', { hasText: label }).getByRole('definition')

export const clipboard = (app: App) => app.page.evaluate(() => navigator.clipboard.readText())

/** Taps "拨打" and gives the address that the phone is asked to open. */
export async function dial(app: App) {
  await app.page.evaluate(() => {
    window.open = (url) => {
      document.body.dataset.opened = String(url)
      return null
    }
  })
  await app.screen.getByRole('button', { name: '拨打' }).click()
  return app.page.locator('body[data-opened]').getAttribute('data-opened')
}

export const dialog = (app: App) => app.screen.getByRole('dialog').last()

export const answer = (app: App, name: string) =>
  dialog(app).getByRole('button', { name, exact: true }).click()

export const scrollToEnd = (app: App) =>
  app.screen.getByRole('main').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))

/** Adds copies of order 6, which nobody has taken: two more tasks for the pool each. */
export async function addFreeOrders(office: TestOffice, count: number) {
  const [model] = (await office.rows<Order>('orders')).filter(({ id }) => id === 6)
  const ids = Array.from({ length: count }, (_, index) => 100 + index)
  await office.insert(
    'orders',
    ids.map((id) => ({ ...model, id, orderId: orderNumber(id) })),
  )
}

export async function pullDown(app: App) {
  const scroller = app.screen.getByRole('main')
  await scroller.evaluate((element) => element.scrollTo(0, 0))
  await scroller.dispatchEvent('touchstart', { touches: [{ identifier: 0, clientY: 100 }] })
  await scroller.dispatchEvent('touchmove', { touches: [{ identifier: 0, clientY: 400 }] })
  await scroller.dispatchEvent('touchend')
}
