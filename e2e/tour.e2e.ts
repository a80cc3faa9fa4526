import { readFileSync } from 'node:fs'
import type { AccountName } from '../sandbox/core/staff.ts'
import type { App } from './support/app.ts'
import { bubble, bubbleMenu, pressBubble, sendText } from './support/chatSteps.ts'
import { itemCard, itemInput, pickRow } from './support/erp.ts'
import { answer, field, input, tick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, buttonWith, cards, dialog, row, tab, tap } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

const ORDER = 'MV260841001'
/** The button of a car. */
const PLATED = /[ぁ-ん] \d\d-\d\d$/

const tour =
  readFileSync('README.md', 'utf8')
    .split('\n## ')
    .find((section) => section.includes('tour\n')) ?? ''
/** What the tour prints in bold, but for its headings: names to look for on the screens. */
const told = [...tour.replace(/\s+/g, ' ').matchAll(/\*\*(.+?)\*\*/g)]
  .flatMap(([, names = '']) => names.split(' → '))
  .filter((name) => !name.endsWith('.'))

const found = new Set<string>()
/** Notes that the walk came past a name of the tour. */
const the = (name: string) => {
  found.add(name)
  return name
}

async function logIn(app: App, account: AccountName) {
  await app.screen.getByLabel('Account').fill(account)
  await app.screen.getByLabel('Password').fill('mivoland')
  await app.screen.getByRole('checkbox').check()
  await button(app, 'Log In').click()
  await app.expectRoute('/pages/order/index')
}

async function changeTo(app: App, account: AccountName) {
  await app.open('/pages/mine/index')
  await button(app, 'Log out').click()
  await answerDialog(app, 'OK')
  await logIn(app, account)
}

const openMine = (app: App) => button(app, the('Me')).click()

async function addPhoto(app: App, label: string) {
  await app.choosePhotos(button(field(app, label), 'Album'))
  await expect(button(field(app, label), 'Delete')).toBeVisible()
}

async function confirmOrder(app: App) {
  await button(app, the('Confirm')).click()
  await expect(dialog(app)).toContainText('Plate No.')
  await answerDialog(app, 'Confirm')
}

async function takeAnOrder(app: App) {
  await tab(app, the('Pool')).click()
  const order = cards(app)
    .filter({ hasText: the('Take pick-up') })
    .first()
  const name = await order.getAttribute('aria-label')
  await button(order, 'Take pick-up').click()
  await answerDialog(app, 'Confirm')
  await tab(app, the('All')).click()
  await expect(app.screen.getByRole('article', { name: name ?? '' }).first()).toBeVisible()
}

async function handACarOver(app: App) {
  const order = app.screen.getByRole('article', { name: ORDER })
  await button(order, the('Pick-up')).click()
  await confirmOrder(app)
  for (const photos of ['License and ID', 'Vehicle photos', 'Glass photo', 'Fuel gauge photo'])
    await addPhoto(app, photos)
  await answer(app, 'Vehicle status', 'Intact')
  await answer(app, 'Glass status', '完好')
  await answer(app, '是否需要ETC卡', 'NO')
  await answer(app, 'Full tank', 'YES')
  await tick(app, 'チャイルドシート')
  await tick(app, '现金')
  await tick(app, 'POS机')
  await input(app, '现金').fill('1000')
  await addPhoto(app, 'Payment proof')
  await app.page.reload()
  await confirmOrder(app)
  await expect(input(app, '现金')).toHaveValue('1000')

  await button(app, the('Explain the contract')).click()
  await app.page.getByRole('button', { name: the('Finished reading') }).click()
  await field(app, 'Customer').getByRole('button').click()
  await drawSignature(app.page)
  await answerDialog(app, 'Confirm')
  await button(app, 'Submit').click()
  await button(app, 'Back').last().click()
  await tab(app, the('Return')).click()
  await expect(button(order, 'Return')).toBeEnabled()
}

async function rejectAndMend(app: App) {
  await changeTo(app, 'reviewer')
  await openMine(app)
  await button(app, the('Review Center')).click()
  await expect(cards(app).first()).toContainText(ORDER)
  await button(cards(app).first(), 'Pick-up').click()
  await button(app, the('Reject')).click()
  await dialog(app).getByRole('textbox').fill('ETC?')
  await answerDialog(app, 'Confirm')
  await expect(app.screen.getByText('ETC?')).toBeVisible()

  await changeTo(app, 'driver')
  await openMine(app)
  await button(app, the('My Records')).click()
  await tab(app, 'All').click()
  await button(cards(app, ORDER).first(), 'Pick-up').click()
  await button(app, the('Edit')).click()
  await answer(app, '是否需要ETC卡', 'NO')
  await button(app, 'Submit').click()
  await expect(app.screen.getByText('Changes saved')).toBeVisible()
}

async function takeAPayment(app: App) {
  await openMine(app)
  await button(app, the('Orders')).click()
  await button(app, the('Payment link')).first().click()
  await input(app, 'Amount due').fill('5000')
  await buttonWith(app, 'Bill description').click()
  await app.screen.getByRole('option').first().click()
  await button(app, /^OK \(/).click()
  await input(app, 'Bill notes').fill('Fuel')
  await answerDialog(app, 'OK')
  await answerDialog(app, 'Close')
  await button(app, 'Back').click()
  await button(app, the('Payments')).click()
  await expect(app.screen.getByText('5000 JPY')).toBeVisible()
  await button(app, 'QR code').first().click()
  await expect(dialog(app).getByRole('img')).toBeVisible()
  await answerDialog(app, 'Close')
  await button(app, 'Back').click()
}

async function chat(manager: App, driver: App) {
  for (const [app, partner] of [
    [manager, '田中 健太'],
    [driver, '佐藤 美咲'],
  ] as const) {
    await buttonWith(app, the('Messages')).click()
    await tap(app, partner)
  }
  await sendText(driver, 'Hello')
  the('发送')
  await expect(bubble(manager)).toHaveText('Hello')
  await pressBubble(driver, bubble(driver))
  for (const name of ['Quote', 'Forward', 'Recall'])
    await expect(bubbleMenu(driver).getByRole('menuitem', { name: the(name), exact: true })).toBeVisible()
  await button(manager, 'More').click()
  the('+')
  for (const name of ['相册', '位置', '文件']) await expect(button(manager, name)).toBeVisible()
}

async function mendACar(app: App) {
  await app.open('/pages/mine/index')
  await button(app, the('Fleet')).click()
  await buttonWith(app, the('Idle')).click()
  const car = app.screen.getByRole('button', { name: PLATED }).first()
  await car.click()
  await expect(row(app, the('Inspection date'))).toBeVisible()
  await button(app, 'Correct inspection date').click()
  await dialog(app).getByRole('gridcell', { name: '5', exact: true }).click()
  await answerDialog(app, 'Confirm')
  await expect(row(app, 'Inspection date')).toHaveText(/-5$/)
  await button(app, 'Back').click()
  await expect(cards(app).first()).toContainText(/R\d+\.\d+\.5\b/)
  await car.click()
  await expect(app.screen.getByRole('heading', { name: the('Change log') })).toBeVisible()
  await expect(app.screen.getByText(/^Changed /).first()).toContainText('Changed "Inspection date"')
}

async function approve(app: App) {
  await button(app, the('审核通过')).click()
  await answerDialog(app, 'OK')
  await expect(button(app, '反审核')).toBeVisible()
}

async function buyParts(app: App) {
  const product = 'タイヤチェーン'
  await app.open('/pages/mine/index')
  await button(app, the('ERP')).click()
  await buttonWith(app, the('Purchase Orders')).last().click()
  await button(app, the('Add')).click()
  await tap(app, 'Please select a supplier')
  await app.screen.getByRole('option').first().click()
  await button(app, the('+ 新增采购商品')).click()
  await pickRow(app, product)
  await itemInput(itemCard(app, product), 'Quantity').fill('10')
  await button(app, the('创建采购订单')).click()
  await approve(app)

  const startInbound = async () => {
    await app.open('/pages/erp/index')
    await tap(app, the('Purchase Inbound'))
    await button(app, 'Add').click()
    await button(app, 'Create Purchase Inbound').waitFor()
    await app.settle()
    await tap(app, 'Please select a purchase order')
    await dialog(app).getByRole('article').first().getByRole('button').click()
    return itemInput(itemCard(app, product), 'Quantity')
  }
  await (await startInbound()).fill('4')
  await button(app, 'Create Purchase Inbound').click()
  await approve(app)
  await expect(await startInbound()).toHaveValue('6')
  await app.open('/pages/erp/index')
  await tap(app, the('Stock Ledger'))
  await expect(cards(app, product)).toContainText('4.00')
}

async function fileAnAccident(app: App) {
  await app.open('/pages/mine/index')
  await button(app, the('Completed Orders')).click()
  await app.screen.getByRole('link', { name: 'MV' }).first().click()
  await button(app, the('Accident')).click()
  await expect(button(app, 'Submit')).toBeVisible()
  await app.open('/pages/mine/index')
  await button(app, 'Fleet').click()
  await buttonWith(app, 'Idle').click()
  await app.screen.getByRole('button', { name: PLATED }).first().click()
  for (const name of ['Parking', 'Inspection', 'Repair'])
    await expect(button(app, the(name)).first()).toBeVisible()
}

test('the tour of the README leads through the app as it says', async ({ app, secondApp }) => {
  test.slow()
  for (const phone of [app, secondApp]) await phone.seedStorage({ b_app_locale: 'en' })
  await app.open()
  await logIn(app, 'driver')
  await test.step('1. Take an order', () => takeAnOrder(app))
  await test.step('2. Hand a car over', () => handACarOver(app))
  await test.step('3. Review it', () => rejectAndMend(app))
  await changeTo(app, 'manager')
  await test.step('4. Take a payment', () => takeAPayment(app))
  await secondApp.open()
  await logIn(secondApp, 'driver')
  await test.step('5. Chat', () => chat(app, secondApp))
  await test.step('6. Mend a car', () => mendACar(app))
  await test.step('7. Buy parts', () => buyParts(app))
  await test.step('8. File an accident', () => fileAnAccident(secondApp))
  expect([...found].sort()).toEqual([...new Set(told)].sort())
})
