import { expect } from '@playwright/test'
import type { App } from './app.ts'
import { button } from './screen.ts'
import { drawSignature } from './signature.ts'

// Steps on any form. A field is found by the start of its Chinese label.

export const field = (app: App, label: string) =>
  app.screen.getByRole('group', { name: new RegExp(`^${label}`) })

export const input = (app: App, name: string) => app.screen.getByRole('textbox', { name })

export const tick = (app: App, name: string) => app.screen.getByRole('checkbox', { name }).click()

export const answer = (app: App, question: string, name: string) =>
  app.screen.getByRole('radiogroup', { name: question }).getByRole('radio', { name }).check()

/** The button of a picker field; its name goes on with the choice. */
export const picker = (app: App, label: string) => button(app, new RegExp(`^${label}`))

/** Opens a picker field and taps the options. A multiple choice is then still to be confirmed. */
export async function choose(app: App, label: string, ...options: string[]) {
  await picker(app, label).click()
  for (const name of options) await app.screen.getByRole('option', { name }).click()
}

export async function chooseAndConfirm(app: App, label: string, options: string[]) {
  await choose(app, `${label} `, ...options)
  await button(app, /^确定/).click()
}

/** Opens a picker field, searches for `text` and takes the entry that holds it. */
export async function pick(app: App, label: string, text: string) {
  await app.screen.getByRole('button', { name: label }).first().click()
  const sheet = app.page.getByRole('dialog', { name: label })
  await sheet.getByRole('searchbox').fill(text)
  await sheet.getByRole('option', { name: text }).click()
  await sheet.waitFor({ state: 'hidden' })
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

export const photosOf = (app: App, label: string) => field(app, label).getByRole('button', { name: '删除' })

/** Ends once the photos are uploaded. */
export async function addPhotos(app: App, label: string, count = 1) {
  // An edit draws its fields, with the photos they hold, only once the record is there.
  await field(app, label).waitFor()
  const before = await photosOf(app, label).count()
  await app.choosePhotos(button(field(app, label), '从相册选择'), { count })
  await expect(photosOf(app, label)).toHaveCount(before + count)
}

export async function signAsCustomer(app: App) {
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(app.page)
  const board = app.page.getByRole('dialog', { name: '签名板' })
  await button(board, '确认').click()
  await expect(board).toBeHidden()
}

export const tapSubmit = (app: App) => button(app, '提交').click()

export async function submitForm(app: App) {
  await tapSubmit(app)
  await app.expectRoute('/pages/form/success')
}

/** Takes a decision on the record detail that is on screen. */
export async function decide(app: App, decision: '通过' | '不通过', remark = '') {
  await button(app, decision).click()
  await app.screen.getByPlaceholder('审核备注').fill(remark)
  await button(app, '确认').click()
}
