import type { Locator } from '@playwright/test'
import type { AccountName } from '../../sandbox/core/staff.ts'
import type { App } from '../support/app.ts'

/** One row of the table of writes: the way to the tap that sends it, and what is said afterwards. */
export interface Write {
  name: string
  account: AccountName
  route: string
  /** Runs once; every try must send what it entered. */
  fill?(app: App): Promise<unknown>
  /** Runs before each try, where the sending button is in a sheet or a question that closes. */
  ask?(app: App): Promise<unknown>
  sendButton(app: App): Locator
  call: string
  /** The page's own words for a failure. */
  failed?: string
  done: string
}
