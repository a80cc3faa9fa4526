import type { Locator } from '@playwright/test'
import type { App } from './support/app.ts'
import { itemInput } from './support/erp.ts'
import { answer, picker, tapSubmit } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { numbers } from './support/largeFirm.ts'
import { phone } from './support/phone.ts'
import { button } from './support/screen.ts'

const UPPER_THIRD = phone.viewport.height / 3

/** Runs in the page, since a busy machine may miss a toast: where it and the marked field first stand together. */
const placesOnceTold = () =>
  new Promise<{ asked: DOMRect; toast: DOMRect }>((resolve) => {
    const observer = new MutationObserver(() => {
      const field = document.querySelector('[data-top] [aria-invalid=true]')
      const toast = document.querySelector('[data-toast]')
      if (!field || !toast) return
      observer.disconnect()
      requestAnimationFrame(() =>
        resolve({ asked: field.getBoundingClientRect(), toast: toast.getBoundingClientRect() }),
      )
    })
    observer.observe(document, { subtree: true, childList: true, attributes: true })
  })

/** Sends the form, which asks for `field`: marked, in view and clear of the toast that speaks of it. */
async function expectAskedFor(app: App, field: Locator, toastText: string, send = () => tapSubmit(app)) {
  const places = app.page.evaluate(placesOnceTold)
  await send()
  const { asked, toast } = await places
  await app.expectToast(toastText)
  await expect(field).toHaveAttribute('aria-invalid', 'true')
  await expect(field).toBeInViewport({ ratio: 1 })
  expect(asked.bottom <= toast.top || asked.top >= toast.bottom, 'the toast leaves the field free').toBe(true)
  return asked.top
}

test('a missing answer comes to the upper third of its form, marked until it is there', async ({ app }) => {
  await app.openAs('driver', '/pages/form/accident/save?car_id=12&car_number=品川')
  const order = picker(app, '订单号')
  expect(await expectAskedFor(app, order, '请输入订单号')).toBeLessThan(UPPER_THIRD)
  await order.click()
  await app.screen.getByRole('option').first().click()
  await expect(order).not.toHaveAttribute('aria-invalid')

  const kind = app.screen.getByRole('radiogroup', { name: '事故类型' })
  expect(await expectAskedFor(app, kind, '请选择事故类型')).toBeLessThan(UPPER_THIRD)
  await answer(app, '事故类型', '单方事故')
  await expect(kind).not.toHaveAttribute('aria-invalid')
})

test('a form too short to scroll keeps its toast off the field', async ({ app }) => {
  await app.open('/pages/login')
  const logIn = () => button(app, '登 录').click()
  await expectAskedFor(app, app.screen.getByLabel('请输入账号'), '请输入您的账号', logIn)
})

test('a row of a long bill is found, however far it is scrolled away', async ({ app, office }) => {
  const items = numbers(60).map((id) => ({
    id,
    productId: 1,
    productUnitId: 1,
    productPrice: 900,
    count: id,
  }))
  await office.patch('erp-purchase-order', 1, {
    items: items.map((item) => (item.id === 50 ? { ...item, count: null } : item)),
  })
  await app.openAs('manager', '/pages/erp/purchase/edit?id=1')
  const count = itemInput(app.screen.locator('[data-index="49"]'), '产品数量')
  const save = () => button(app, '保存修改').click()
  expect(await expectAskedFor(app, count, '第 50 行请填写产品数量', save)).toBeLessThan(UPPER_THIRD)
  await count.fill('5')
  await expect(count).toHaveAttribute('aria-invalid', 'false')
})
