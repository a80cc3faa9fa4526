import { expect, type Locator } from '@playwright/test'
import { App } from './app.ts'

// What any screen is made of, found by role and Chinese wording.

type Name = string | RegExp
/** The app stands for its top page. */
type Scope = App | Locator

const within = (scope: Scope) => (scope instanceof App ? scope.screen : scope)

export const button = (scope: Scope, name: Name) => within(scope).getByRole('button', { name, exact: true })

/** A number that ends the text is whole: "群聊 1" is found neither in "群聊 10" nor in "群聊 10:50". */
const withWholeNumber = (text: Name) =>
  typeof text === 'string' && /\d$/.test(text)
    ? new RegExp(`${text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}(?![.:]?\\d)`, 'i')
    : text

/** For a button that says more than `text`, such as a menu row with its value. */
export const buttonWith = (scope: Scope, text: Name) =>
  within(scope).getByRole('button', { name: withWholeNumber(text) })

export const tap = (scope: Scope, text: Name) => buttonWith(scope, text).click()

/** The sheet, dialog or prompt of that title; without a title, the topmost. */
export const dialog = ({ page }: App, title?: string) =>
  title ? page.getByRole('dialog', { name: title, exact: true }) : page.getByRole('dialog').last()

export const answerDialog = (app: App, name: string) => button(dialog(app), name).click()

/** Says yes to the question, which must be the one on screen. */
export async function confirm(app: App, question: Name) {
  await expect(dialog(app)).toContainText(question)
  await answerDialog(app, '确定')
}

export const cards = (app: App, hasText?: string) => app.screen.getByRole('article').filter({ hasText })

/** Every page on the stack, the covered ones too. */
export const frames = (app: App) => app.page.locator('[data-page]')

/** The cards of the list under the page on top, before coming back to it reloads them. */
export const coveredCards = (app: App) =>
  app.page.locator('[data-page]:not([data-top])').getByRole('article', { includeHidden: true })

export const tab = (app: App, name: string) => app.screen.getByRole('tab', { name })

/** The value of a detail row. */
export const row = (app: App, label: string) =>
  app.screen.locator('dl', { hasText: label }).getByRole('definition')

export const scrollToEnd = (app: App) =>
  app.screen.getByRole('main').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))

/** Without the scrolling of a real click: reaching the bottom anew would ask for the page first. */
export const retryFailedPage = (app: App) => button(app, '加载失败，点击重试').dispatchEvent('click')

export async function pullDown(app: App) {
  const scroller = app.screen.getByRole('main')
  await scroller.evaluate((element) => element.scrollTo(0, 0))
  await scroller.dispatchEvent('touchstart', { touches: [{ identifier: 0, clientY: 100 }] })
  await scroller.dispatchEvent('touchmove', { touches: [{ identifier: 0, clientY: 400 }] })
  await scroller.dispatchEvent('touchend')
}

/** Has an input method compose a text in the focused field, still to be committed. */
export async function inputMethod({ page }: App) {
  const session = await page.context().newCDPSession(page)
  return (text: string) =>
    session.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
}

export const clipboard = (app: App) => app.page.evaluate(() => navigator.clipboard.readText())

/** Taps the control and gives the address that the phone is asked to open. */
export async function addressOpenedBy(app: App, control: Locator) {
  await app.page.evaluate(() => {
    window.open = (url) => {
      document.body.dataset.opened = String(url)
      return null
    }
  })
  await control.click()
  return app.page.locator('body[data-opened]').getAttribute('data-opened')
}

export const dial = (app: App) => addressOpenedBy(app, buttonWith(app, '拨打'))
