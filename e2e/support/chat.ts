import { expect } from '@playwright/test'
import { demoAccounts, type AccountName } from '../../sandbox/core/staff.ts'
import type { chatControls } from '../../sandbox/im/control.ts'
import type { TestOffice } from './office.ts'

export { chats } from '../../sandbox/im/seedChats.ts'

type Controls = typeof chatControls

/** A demo account, or a user id such as a customer's. */
type Who = AccountName | number

const idOf = (who: Who) => (typeof who === 'number' ? who : demoAccounts[who].id)

/** The messaging server of a test's tenant: `office.chat`. */
export class ChatServer {
  constructor(private readonly office: TestOffice) {}

  private run<Name extends keyof Controls>(name: Name, input: Parameters<Controls[Name]>[1]) {
    return this.office.control<ReturnType<Controls[Name]>>(`POST /chat/${name}`, input)
  }

  /** After a few refusals the app waits up to nine seconds before it tries again. */
  expectSockets(who: Who, count = 1) {
    return expect
      .poll(() => this.run('sockets', { userId: idOf(who) }), { timeout: 20_000, intervals: [50, 100] })
      .toBe(count)
  }

  /** A real message, a text unless `fields` give another `type`; resolves its row. */
  send(
    from: Who,
    conversationId: number,
    content: string,
    fields: { type?: string; extraData?: string } = {},
  ) {
    return this.run('send', {
      userId: idOf(from),
      message: { type: 'text', conversationId, content, ...fields },
    })
  }

  /** Any frame, or any text in place of one; the server stores nothing of it. */
  push(to: Who, frame: object | string, { isBinary = false } = {}) {
    const text = typeof frame === 'string' ? frame : JSON.stringify(frame)
    return this.run('push', { userId: idOf(to), text, isBinary })
  }

  /** Cuts the user's sockets; the app comes back by itself. */
  drop(who: Who) {
    return this.run('drop', { userId: idOf(who) })
  }

  /** Cuts the user's sockets and refuses every new one, until `restore`. HTTP still answers. */
  async cutOff(who: Who) {
    await this.run('outage', { isDown: true })
    await this.drop(who)
  }

  restore() {
    return this.run('outage', { isDown: false })
  }

  /** The nth seeded customer (0 to 6) joins the support queue; resolves the conversation's id. */
  waitForSupport(customer: number, content: string) {
    return this.run('waitForSupport', { customer, content })
  }

  /** Groups "群聊 1", "群聊 2", …, each with the read messages "消息 1", "消息 2", …; resolves their ids. */
  seedGroups(members: Who[], { count = 1, messages = 1 } = {}) {
    return this.run('seedGroups', { userIds: members.map(idOf), count, messages })
  }
}
