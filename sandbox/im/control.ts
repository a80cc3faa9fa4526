/*
 * Offers controls that act on a tenant's chat directly, and serves each of them as a POST route.
 * Some work on the open devices of a user, others write conversations and messages through the
 * same delivery functions as the app. chatControlRoutes loops over the chatControls object, so a
 * new entry there becomes a route by its name.
 */
import { Hono } from 'hono'
import type { Tenant } from '../core/collection.ts'
import type { Office } from '../core/office.ts'
import { ok, refuse } from '../core/reply.ts'
import { acceptMessage, storeMessage } from './delivery.ts'
import { devicesOf } from './devices.ts'
import { customerId } from './people.ts'
import { GROUP, newConversation } from './records.ts'
import { messageRow } from './rows.ts'
import { supportChat } from './seedChats.ts'
import { outages } from './socket.ts'
import { conversations } from './tables.ts'

/**
 * Counts from 1, so numbers(3) gives 1, 2, 3.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

/** What tests may do to messaging behind the app's back; `e2e/support/chat.ts` says what each is for. */
export const chatControls = {
  sockets: (tenant: Tenant, { userId }: { userId: number }) => devicesOf(tenant, userId).length,

  push(tenant: Tenant, { userId, text, isBinary }: { userId: number; text: string; isBinary: boolean }) {
    // Sends the text as given, without building a message or storing one; a Buffer takes the place
    // of the string for a binary frame.
    for (const device of devicesOf(tenant, userId)) device.sendRaw(isBinary ? Buffer.from(text) : text)
  },

  drop(tenant: Tenant, { userId }: { userId: number }) {
    for (const device of devicesOf(tenant, userId)) device.drop()
  },

  outage(tenant: Tenant, { isDown }: { isDown: boolean }) {
    // The set is shared with the socket module and holds tenants, so an outage concerns one tenant
    // and lasts until it is called off.
    if (isDown) outages.add(tenant)
    else outages.delete(tenant)
  },

  send: (tenant: Tenant, { userId, message }: { userId: number; message: Record<string, unknown> }) =>
    messageRow(tenant, acceptMessage(tenant, userId, message)),

  waitForSupport(tenant: Tenant, { customer, content }: { customer: number; content: string }) {
    const conversation = conversations(tenant).insert(supportChat(customerId(customer)))
    // Stored but not delivered: no device gets a push, and nothing is queued as undelivered.
    storeMessage(tenant, conversation, { fromUserId: customerId(customer), type: 'text', content })
    return conversation.id
  },

  seedGroups: (
    tenant: Tenant,
    { userIds, count, messages }: { userIds: number[]; count: number; messages: number },
  ) =>
    numbers(count).map((number) => {
      const group = conversations(tenant).insert(newConversation(GROUP, userIds, { name: `群聊 ${number}` }))
      for (const line of numbers(messages)) {
        const fromUserId = userIds[line % userIds.length] ?? refuse('A group needs members')
        const { id } = storeMessage(tenant, group, { fromUserId, type: 'text', content: `消息 ${line}` })
        // Moves everyone's read mark along with each message, so the seeded history does not count
        // as unread.
        for (const member of group.members) member.readUpTo = id
      }
      return group.id
    }),
}

export function chatControlRoutes(office: Office) {
  const app = new Hono()
  for (const [name, control] of Object.entries(chatControls)) {
    app.post(`/tenants/:tenant/chat/${name}`, async (c) => {
      const tenant = office.findTenant(c.req.param('tenant')) ?? refuse('No such tenant')
      // The JSON body is handed to the control as its second argument. Controls that return
      // nothing still answer with ok.
      return c.json(ok(control(tenant, await c.req.json())))
    })
  }
  return app
}
