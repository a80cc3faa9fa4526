/*
 * Finds the rows, tab and filter menu of the conversation list by role or label, and swipes rows
 * open. The finders return lazy locators, so they may be made before the rows are drawn.
 */
import { expect, type Locator } from '@playwright/test'
import type { App } from './app.ts'
import { button, buttonWith } from './screen.ts'

export const CONVERSATION_LIST = '/pages/message/index'

export const chatRows = (app: App, hasText?: string) =>
  app.screen.getByRole('list', { name: '会话列表' }).getByRole('listitem').filter({ hasText })

export const waitingCustomers = (app: App) =>
  app.screen.getByRole('region', { name: '待接入会话' }).getByRole('listitem')

export const messageTab = (app: App) => buttonWith(app.screen.getByRole('navigation'), '消息')

/**
 * The whole text has to match, so a count of 3 expects "消息3" and does not pass on "消息30".
 */
export const expectBadge = (app: App, count: number) => expect(messageTab(app)).toHaveText(`消息${count}`)

export async function filterBy(app: App, name: string) {
  await app.screen.locator('[aria-haspopup=menu]').click()
  await app.screen.getByRole('menuitemradio', { name }).click()
}

/** Swipes a row to the left and taps one of the actions behind it. */
export async function swipeTo(row: Locator, action: string) {
  const line = row.getByRole('button').first()
  // The height stays at 0, so going from 320 to 40 reads as a level swipe of 280 pixels to the
  // left.
  const at = (clientX: number) => ({ touches: [{ identifier: 0, clientX, clientY: 0 }] })
  await line.scrollIntoViewIfNeeded()
  await line.dispatchEvent('touchstart', at(320))
  await line.dispatchEvent('touchmove', at(40))
  await line.dispatchEvent('touchend')
  await button(row, action).click()
}
