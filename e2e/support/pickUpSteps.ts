import { expect, type Locator } from '@playwright/test'
import type { App } from './app.ts'
import { drawSignature } from './signature.ts'

// Steps on the handover forms. A field is found by the start of its Chinese label.

export const field = (app: App, label: string) =>
  app.screen.getByRole('group', { name: new RegExp(`^${label}`) })

export const button = (within: Locator, name: string) => within.getByRole('button', { name, exact: true })

export const tick = (app: App, name: string) => app.screen.getByRole('checkbox', { name }).click()

export const input = (app: App, name: string) => app.screen.getByRole('textbox', { name })

export const answer = (app: App, question: string, name: string) =>
  app.screen.getByRole('radiogroup', { name: question }).getByRole('radio', { name }).check()

export const photosOf = (app: App, label: string) => field(app, label).getByRole('button', { name: '删除' })

/** Ends once the photos are uploaded. */
export async function addPhotos(app: App, label: string, count = 1) {
  const before = await photosOf(app, label).count()
  await app.choosePhotos(button(field(app, label), '从相册选择'), { count })
  await expect(photosOf(app, label)).toHaveCount(before + count)
}

export async function confirmOrder(app: App) {
  await button(app.screen, '确认').click()
  await button(app.page.getByRole('dialog', { name: '注意' }), '确认').click()
  await expect(button(app.screen, '已确认')).toBeDisabled()
}

export async function signAsCustomer(app: App) {
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(app.page)
  const board = app.page.getByRole('dialog', { name: '签名板' })
  await button(board, '确认').click()
  await expect(board).toBeHidden()
}

/** Turns the wheels of the open time picker to a "YYYY-MM-DD HH:mm:ss" and confirms it. */
export async function pickTime(app: App, time: string) {
  const sheet = app.page.getByRole('dialog')
  for (const [index, name] of time.split(/\D/).entries()) {
    const option = sheet.getByRole('listbox').nth(index).getByRole('option', { name })
    if ((await option.getAttribute('aria-selected')) === 'true') continue
    await option.click()
    await expect(option).toHaveAttribute('aria-selected', 'true')
  }
  await button(sheet, '确认').click()
  await expect(sheet).toBeHidden()
}

export async function explainContract(app: App) {
  await button(app.screen, '讲解合约').click()
  await app.page.getByRole('button', { name: '已完成阅读' }).click()
}

/** Everything that "手续办理" requires, for a car without an ETC card. */
export async function fillProcedures(app: App) {
  for (const label of ['证件上传', '车辆照片', '玻璃照片', '油表照片']) await addPhotos(app, label)
  await answer(app, '车辆现况', '完好')
  await answer(app, '是否需要ETC卡', '否')
  await answer(app, '是否满油', '是')
}

/** The button ignores taps for a second after the last one, so this taps until `outcome` shows. */
export const submitUntil = (app: App, outcome: Locator) =>
  expect(async () => {
    if (!(await outcome.isVisible())) await button(app.screen, '提交').click({ timeout: 2000 })
    await expect(outcome).toBeVisible({ timeout: 1000 })
  }).toPass({ timeout: 20_000 })

export const submitForm = (app: App) =>
  submitUntil(app, app.page.locator('[data-top][data-page$="/success"]'))
