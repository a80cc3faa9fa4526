import { expect, type Page } from '@playwright/test'

const TAG = '[toast] '

/** Every toast that a phone has drawn, across reloads. One lives 1.5 s, which a busy machine can miss. */
export class ToastRecord {
  private readonly unread: string[] = []

  constructor(private readonly page: Page) {}

  /** Before the app is first opened. */
  async start() {
    this.page.on('console', (message) => {
      if (message.text().startsWith(TAG)) this.unread.push(message.text().slice(TAG.length))
    })
    await this.page.addInitScript((tag) => {
      let last: Element | null = null
      new MutationObserver(() => {
        const toast = document.querySelector('[data-toast]')
        if (toast && toast !== last) console.debug(tag + toast.textContent.trim())
        last = toast
      }).observe(document, { subtree: true, childList: true })
    }, TAG)
  }

  /** Waits for that toast, then forgets it and those before it. */
  async readUpTo(text: string | RegExp) {
    const isIt = (shown: string) => (typeof text === 'string' ? shown === text : text.test(shown))
    await expect
      .poll(() => this.unread, { message: `the toast ${text}`, intervals: [20, 50, 100] })
      .toContainEqual(typeof text === 'string' ? text : expect.stringMatching(text))
    this.unread.splice(0, this.unread.findIndex(isIt) + 1)
  }

  /** Gives, and forgets, all that have been drawn by now. */
  async readAll() {
    // The page reports in order, so its answer comes after every toast it has drawn.
    await this.page.evaluate(() => {})
    return this.unread.splice(0)
  }
}
