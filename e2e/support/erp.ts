import { expect, type Locator } from '@playwright/test'
import type { App } from './app.ts'
import { pick } from './formSteps.ts'
import { answerDialog, button, dialog, scrollToEnd } from './screen.ts'

/** The card of an items editor, by its product or its source bill. */
export const itemCard = (app: App, name: string) => app.screen.getByRole('group', { name, exact: true })

export const itemInput = (card: Locator, label: string) => card.getByRole('textbox', { name: label })

/** Taps the row of the open picker sheet that holds `text`, and waits for the sheet to go. */
export async function pickRow(app: App, text: string) {
  await dialog(app).getByRole('article').filter({ hasText: text }).getByRole('button').click()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

/** An edit page is drawn before its accounts, warehouses and partners arrive; until then it offers and presets none. */
export async function editorReady(app: App) {
  await button(app, /^(创建|保存修改)/).waitFor()
  await app.settle()
}

/** From a list or a detail page. */
export async function openEditor(app: App, action: '新增' | '编辑') {
  await button(app, action).click()
  await editorReady(app)
}

/** Taps the edit page's create button, and gives the call once the new record's detail has taken its place. */
export async function create(app: App, resource: string) {
  await button(app, /^创建/).click()
  await app.expectToast('创建成功')
  await expect(app.screen).toHaveAttribute('data-page', /detail$/)
  return app.lastCall(`POST /erp/${resource}/create`)
}

async function changeStatus(app: App, action: string, toast: string, nextAction: string) {
  await scrollToEnd(app)
  await button(app, action).click()
  await answerDialog(app, '确定')
  await app.expectToast(toast)
  await expect(button(app, nextAction)).toBeVisible()
  // Where the bill's number and its new status are.
  await expect(app.screen.getByRole('main')).toHaveJSProperty('scrollTop', 0)
}

export const audit = (app: App) => changeStatus(app, '审核通过', '已审核', '反审核')

export const reverseAudit = (app: App) => changeStatus(app, '反审核', '已反审核', '审核通过')

/** A bill's time, as it is sent. */
export const billTime = expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:00$/)

/** Adds a row for the product through the editor's add button, and gives its card. */
export async function addProduct(app: App, product: string, addButton = '+ 新增明细') {
  await button(app, addButton).click()
  await dialog(app).getByRole('searchbox').fill(product)
  await button(dialog(app), '搜索').click()
  await pickRow(app, product)
  return itemCard(app, product)
}

/** Fills in a new purchase order: ten wipers. */
export async function fillPurchase(app: App) {
  await editorReady(app)
  await pick(app, '供应商', '東和')
  await itemInput(await addProduct(app, 'ワイパーブレード', '+ 新增采购商品'), '产品数量').fill('10')
}

export async function chooseWarehouse(app: App, card: Locator, name: string, label = '仓库') {
  await button(card, new RegExp(`^${label}`)).click()
  await dialog(app).getByRole('option', { name }).click()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

/** Fills in a new stock count: its book is taken for counted. */
export async function countWasherFluid(app: App) {
  await editorReady(app)
  await chooseWarehouse(app, await addProduct(app, 'ウォッシャー液'), '成田')
}

/** The first page of a list, as it is asked for. */
export const firstPage = { pageNo: '1', pageSize: '10' }
