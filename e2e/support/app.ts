import { expect, type Locator, type Page } from '@playwright/test'
import { demoAccounts, type AccountName, type Staff } from '../../sandbox/core/staff.ts'
import { drawJpeg, type PhotoSize } from './jpeg.ts'
import type { TestOffice } from './office.ts'
import { BLANK_PAGE } from './stage.ts'
import { ToastRecord } from './toasts.ts'
import { Wire } from './wire.ts'

const VERSION_CHECK = '/app/version/check'

/** The app on one phone. */
export class App extends Wire {
  /** The page on top; those below it stay in the document. */
  readonly screen = this.page.locator('[data-page][data-top]')
  readonly toasts = new ToastRecord(this.page)
  readonly loading = this.page.locator('[data-loading]')
  /** What was thrown or rejected and never handled. A test that provokes one takes it out again. */
  readonly errors: string[] = []
  private photosTaken = 0
  private versionChecksBeforeOpening = 0

  constructor(
    page: Page,
    private readonly office: TestOffice,
  ) {
    super(page, office.origin)
    page.on('pageerror', (error) => this.errors.push(error.stack || error.message))
    // In production Vue logs what a render or a handler throws, on its own; our diagnostics carry a tag.
    page.on('console', (message) => {
      const isBareError = message.type() === 'error' && message.args().length === 1
      if (isBareError && !message.text().startsWith('[')) this.errors.push(message.text())
    })
  }

  /** Closes the app, if it is open, and writes into its storage. */
  async seedStorage(values: Record<string, unknown>) {
    await this.page.goto(BLANK_PAGE)
    await this.page.evaluate((entries) => {
      for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value))
    }, Object.entries(values))
  }

  async stored(key: string): Promise<unknown> {
    const text = await this.page.evaluate((name) => localStorage.getItem(name), key)
    return text === null ? undefined : JSON.parse(text)
  }

  /** Leaves on the phone what a sign-in on the login page would. */
  async signIn(account: AccountName) {
    const session = await this.office.login(account)
    const user = (await this.office.rows<Staff>('staff')).find(({ id }) => id === demoAccounts[account].id)
    if (!user) throw new Error(`The account "${account}" has been removed`)
    await this.seedStorage({
      'App-Token': session.accessToken,
      'App-Refresh-Token': session.refreshToken,
      'App-Token-Expires-Time': session.expiresTime,
      'tenant-id': session.tenantId,
      tenantId: session.tenantId,
      ustore_userId: user.id,
      ustore_name: user.username,
      ustore_nick: user.nickname,
      ustore_roles: user.roles,
      ustore_permissions: user.permissions,
      ustore_menu_ids: user.menuIds,
      ustore_is_dispatcher: user.isDispatcher,
    })
  }

  /** A cold start at the route; resolves once a page is drawn, be it another one. */
  async open(route = '') {
    // From within the app only the fragment would change, which loads nothing.
    if (this.page.url().includes('#')) await this.page.goto(BLANK_PAGE)
    this.versionChecksBeforeOpening = this.calls(VERSION_CHECK).length
    await this.page.goto(route ? `/#${route}` : '/')
    await this.screen.waitFor()
  }

  async openAs(account: AccountName, route: string) {
    await this.signIn(account)
    await this.open(route)
  }

  /**
   * The shell launches a moment after the first page, and reads the user's rights, conversations and reminders.
   * Wait for that before changing, disturbing or counting any of them.
   */
  async finishLaunch() {
    await expect
      .poll(() => this.calls(VERSION_CHECK).length, { message: 'the shell launches', intervals: [20, 50] })
      .toBeGreaterThan(this.versionChecksBeforeOpening)
    await this.settle()
  }

  expectRoute(path: string) {
    return expect(this.screen).toHaveAttribute('data-page', path)
  }

  /** A string is the whole text. Each toast counts once: to be expected again, it must show again. */
  expectToast(text: string | RegExp) {
    return this.toasts.readUpTo(text)
  }

  /** None since the last one expected. First wait for whatever ends the step. */
  async expectNoToast() {
    expect(await this.toasts.readAll(), 'unexpected toasts').toEqual([])
  }

  hide() {
    return this.setVisibility('hidden')
  }

  show() {
    return this.setVisibility('visible')
  }

  private setVisibility(state: DocumentVisibilityState) {
    return this.page.evaluate((value) => {
      Object.defineProperties(document, {
        visibilityState: { value, configurable: true },
        hidden: { value: value === 'hidden', configurable: true },
      })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  }

  /** The app ends without `pagehide` or any other last word: only what it had written by now is left. */
  async kill() {
    const entries = await this.page.evaluate(() => Object.entries<string>(localStorage))
    await this.page.goto(BLANK_PAGE)
    await this.page.evaluate((left) => {
      localStorage.clear()
      for (const [key, text] of left) localStorage.setItem(key, text)
    }, entries)
  }

  /** A file for `setFiles`, different each time. */
  jpeg(size: PhotoSize = {}) {
    return drawJpeg(this.page, size, ++this.photosTaken)
  }

  /** Taps the control, or runs the steps, that open the file chooser, and answers it with new photos. */
  async choosePhotos(
    opener: Locator | (() => Promise<unknown>),
    { count = 1, ...size }: PhotoSize & { count?: number } = {},
  ) {
    const files = await Promise.all(Array.from({ length: count }, () => this.jpeg(size)))
    const [chooser] = await Promise.all([
      this.page.waitForEvent('filechooser'),
      typeof opener === 'function' ? opener() : opener.click(),
    ])
    await chooser.setFiles(files)
  }
}
