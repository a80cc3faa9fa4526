import { expect, type Locator } from '@playwright/test'
import type { AccountName } from '../../sandbox/core/staff.ts'
import type { App } from './app.ts'
import { button } from './screen.ts'

export const CHAT = '/pages/message/chat'

export const messageList = (app: App) => app.screen.getByRole('log')

export const messageRows = (app: App, hasText?: string | RegExp) =>
  messageList(app).locator('.message-row', { hasText })

/** The last bubble, or the last that holds the text. */
export const bubble = (app: App, hasText?: string | RegExp) =>
  messageList(app).locator('.bubble', { hasText }).last()

export const composerField = (app: App) => app.screen.getByRole('textbox', { name: '输入消息' })

/** A cold start in a conversation that has messages; resolves once they are drawn. */
export async function openChat(app: App, account: AccountName, chatId: number) {
  await app.openAs(account, `${CHAT}?chatId=${chatId}`)
  await expect(messageRows(app).last()).toBeVisible()
  await expect(messageList(app)).toHaveAttribute('aria-busy', 'false')
}

export async function sendText(app: App, text: string) {
  await composerField(app).fill(text)
  await button(app, '发送').click()
}

/** Chooses the live map of dots. From the next start on. */
export const pretendIphone = ({ page }: App) =>
  page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'iPhone' }))

/** Opens the composer's more panel and taps one of its tiles. */
export async function tapTile(app: App, label: string) {
  await button(app, '更多').click()
  await button(app, label).click()
}

export const distanceToEnd = (app: App) =>
  messageList(app).evaluate((list) => Math.round(list.scrollHeight - list.scrollTop - list.clientHeight))

/** Resolves when the list has heard of it. */
export const scrollMessages = (app: App, to: 'top' | { fromEnd: number }) =>
  messageList(app).evaluate((list, target) => {
    list.scrollTop = target === 'top' ? 0 : list.scrollHeight - list.clientHeight - target.fromEnd
    return new Promise(requestAnimationFrame)
  }, to)

export const bubbleMenu = (app: App) => app.screen.getByRole('menu')

/** Rests on a bubble until its menu opens. */
export async function pressBubble(app: App, target: Locator) {
  // An arriving page moves the bubbles, which closes the menu.
  await expect(messageList(app)).toHaveAttribute('aria-busy', 'false')
  await target.scrollIntoViewIfNeeded()
  await target.hover()
  await app.page.mouse.down()
  await expect(bubbleMenu(app)).toBeVisible()
  await app.page.mouse.up()
}

export async function chooseFromMenu(app: App, target: Locator, name: string) {
  await pressBubble(app, target)
  await bubbleMenu(app).getByRole('menuitem', { name, exact: true }).click()
}
