/*
 * Checks which pages a user can reach by address, back button or tab, given the rights of their
 * account. Where a page must stay unseen, `watchDrawnPages` starts before the first navigation and
 * its set is read at the end, so a page that came and went still counts. The rights come from the
 * account itself or from `office.setRights`, which runs before the app is opened or reloaded.
 */
import { watchDrawnPages } from './support/drawnPages.ts'
import { submitForm } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { LOGIN, MINE, ORDER_LIST } from './support/pages.ts'
import { button } from './support/screen.ts'
import { formWrites } from './writes/forms.ts'

const PARKING = '/pages/form/parking/save'
const REFUSAL = '暂无页面访问权限'

test('signed out, every address leads to the login page', async ({ app, page }) => {
  const drawn = await watchDrawnPages(page)
  await app.open(ORDER_LIST)
  await page.goto(`/#${PARKING}`)
  await expect(page).toHaveURL(`/#${LOGIN}`)
  expect([...drawn]).toEqual([LOGIN])
})

test('a forbidden address is never drawn, at a cold start or typed later', async ({ app, page }) => {
  const drawn = await watchDrawnPages(page)
  await app.signIn('reviewer')
  await page.goto(`/#${PARKING}`)
  await app.expectToast(REFUSAL)

  await app.open(ORDER_LIST)
  // Only the part after the # changes, so the running app handles this address without a new page
  // load, unlike the first `goto` of this test.
  await page.goto(`/#${PARKING}`)
  await app.expectToast(REFUSAL)
  await expect(page).not.toHaveURL(`/#${PARKING}`)
  await expect(app.screen).toBeVisible()
  // Shows that the watcher was recording; with an empty set the next check would pass for nothing.
  expect(drawn).toContain(ORDER_LIST)
  expect(drawn).not.toContain(PARKING)
})

test('the record id in the address decides between adding and editing', async ({ app, office, page }) => {
  await office.setRights('driver', { permissions: ['form:parking:create'] })
  await app.openAs('driver', PARKING)
  await app.expectRoute(PARKING)

  // The id is given twice, first as 1 and then empty. The address still counts as editing, which
  // the right to create does not cover, and the record is not even asked for.
  await page.goto(`/#${PARKING}?parking_id=1&parking_id=`)
  await app.expectToast(REFUSAL)
  expect(app.calls('GET /form/parking/get')).toEqual([])
})

test('who may not see orders gets from a filed form back to the page below', async ({ app, office }) => {
  await office.setRights('driver', { permissions: ['form:parking:create'] })
  await app.openAs('driver', `${PARKING}?car_id=12&car_number=A`)
  await formWrites.find(({ name }) => name === 'parking')?.fill?.(app)
  await submitForm(app)
  // This driver has no right to the order list, so the way back has to end on the form.
  await button(app.screen.getByRole('main'), '返回').click()
  await app.expectRoute(PARKING)
  await app.expectNoToast()
})

test('the back button does not bring back a page whose right has been withdrawn', async ({
  app,
  office,
  page,
}) => {
  const drawn = await watchDrawnPages(page)
  await app.openAs('driver', PARKING)
  await app.finishLaunch()
  await page.goto(`/#${ORDER_LIST}`)
  await app.expectRoute(ORDER_LIST)

  const permissions = ['system:order:query']
  await office.setRights('driver', { permissions })
  // The app's stored copy of the rights changes together with the office's, so the reload finds
  // the withdrawal in both places.
  await page.evaluate((text) => localStorage.setItem('ustore_permissions', text), JSON.stringify(permissions))
  await page.reload()
  await app.expectRoute(ORDER_LIST)

  // The parking page was drawn rightfully at the start of the test. Emptying the set leaves only
  // what the step back draws.
  drawn.clear()
  await page.goBack()
  await app.expectToast(REFUSAL)
  await expect(page).not.toHaveURL(`/#${PARKING}`)
  await expect(app.screen).toBeVisible()
  expect(drawn).not.toContain(PARKING)
})

// Makes one test per account. The lists are matched in full and in order, so the reviewer also
// fails on an extra tab such as 车辆管理.
for (const [account, labels] of [
  ['manager', ['订单', '车辆管理', '消息', '通讯录', '我的']],
  ['reviewer', ['订单', '消息', '通讯录', '我的']],
] as const) {
  test(`the ${account} gets the tabs that their rights allow`, async ({ app }) => {
    await app.signIn(account)
    await app.open()
    const tabs = app.screen.getByRole('navigation').getByRole('button')
    // A label may be followed by its unread count.
    await expect(tabs).toHaveText(labels.map((label) => new RegExp(`^${label}`)))
    await expect(tabs.first()).toHaveAttribute('aria-current', 'page')
  })
}

test('a cold start at a forbidden address ends on the user’s own page', async ({ app, page }) => {
  const drawn = await watchDrawnPages(page)
  await app.signIn('clerk')
  await page.goto(`/#${ORDER_LIST}`)
  await app.expectToast(REFUSAL)
  await expect(app.screen.getByRole('navigation').getByRole('button')).toHaveText(['我的'])
  // An exact list, so the order page was not drawn even for a moment before the refusal.
  expect([...drawn]).toEqual([MINE])
})

test('a tap on a tab opens its page', async ({ app }) => {
  await app.openAs('driver', ORDER_LIST)
  const mine = app.screen.getByRole('navigation').getByRole('button', { name: '我的' })
  await mine.click()
  await app.expectRoute(MINE)
  await expect(mine).toHaveAttribute('aria-current', 'page')
})
