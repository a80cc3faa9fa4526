import type { AccountName } from '../../sandbox/core/staff.ts'
import type { App } from '../support/app.ts'
import type { TestOffice } from '../support/office.ts'
import type { Fault } from '../support/wire.ts'

/** What the user is told when his step can no longer be laid over the record. */
export const MOVED = '记录已有变化，未提交。请核对最新内容后再操作'

/** One row: a write, and what somebody else changes between the opening of its screen and the tap. */
interface AnyRace {
  /** "return, while the debt of its pick-up grows" */
  name: string
  /** The driver, unless it says otherwise. */
  account?: AccountName
  route: string
  /** Before the screen opens: a record that the seeds lack, or one that the world has already left behind. */
  before?(office: TestOffice): Promise<unknown>
  fill?(app: App): Promise<unknown>
  /** The first tap fails so, and `meanwhile` comes between that and a second tap. */
  first?: Fault
  /** By the tables behind the app (`office.patch`), or as a colleague (`office.call`). */
  meanwhile(office: TestOffice): Promise<unknown>
  /** The tap that sends, with what leads to it, such as reopening the form. Taps "提交" unless given. */
  send?(app: App): Promise<unknown>
  call: string
  /** The tap's call goes out once, with these fields as the screen showed them. Without them it must not go out, */
  arrives?: Record<string, unknown>
  /** and a toast says so, */
  says?: string
  /** or the screen does. It may also show the newer record. */
  shows?: string
}

export type Race = AnyRace & ({ arrives: object } | { says: string } | { shows: string })
