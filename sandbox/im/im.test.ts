// @vitest-environment node
import { once } from 'node:events'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { TestOffice } from '../../e2e/support/office.ts'
import { createSandbox } from '../app.ts'
import { demoAccounts, type AccountName } from '../core/staff.ts'
import { listen } from '../listen.ts'
import { orderNumber } from '../orders/seed.ts'
import type { Frame } from './devices.ts'
import { chats } from './seedChats.ts'

const { driver, driver2, reviewer } = demoAccounts
/**
 * One server runs for all the tests here, while each test gets an office created for it.
 */
let server: Awaited<ReturnType<typeof listen>>
let office: TestOffice

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so addresses must be built from server.origin.
  server = await listen(0, (origin) => createSandbox(origin, { control: true }))
})
beforeEach(async () => {
  office = await TestOffice.create(server.origin)
})
afterAll(() => server.close())

/**
 * The token belongs to the account, while the id in the address can be overridden. That lets a
 * test present one user's token under another user's id.
 */
async function connect(account: AccountName, userId = demoAccounts[account].id) {
  const { accessToken } = await office.login(account)
  const socket = new WebSocket(`${server.origin}/websocket/im/${userId}/1?token=${accessToken}`)
  const frames: Frame[] = []
  // Listening starts before the wait for "open", so frames that the server sends straight after
  // connecting, such as offline messages, are not lost.
  socket.on('message', (data: Buffer) => frames.push(JSON.parse(data.toString()) as Frame))
  // Waiting for one event also rejects when the socket emits an error first, which is how a 401 at
  // the handshake reaches the caller.
  await once(socket, 'open')
  const of = (type: string) => frames.filter((frame) => frame.type === type)
  return {
    send: (frame: object) => socket.send(JSON.stringify(frame)),
    // Retries until the frames of that type match. The arrays must have equal length, so a surplus
    // frame already received fails the match too; one that arrives after the match goes unnoticed.
    expectFrames: (type: string, expected: object[]) =>
      vi.waitFor(() => expect(of(type)).toMatchObject(expected)),
  }
}

/**
 * Replaces only the first space, so "GET /favorites" is sent as "GET /im/favorites".
 */
const call = <Data = Record<string, unknown>>(account: AccountName, route: string, body?: object) =>
  office.call<Data>(account, route.replace(' ', ' /im'), body)

it('admits nobody under another’s id or without the right to chat', async () => {
  // A valid token of driver is paired with the id of driver2.
  await expect(connect('driver', driver2.id)).rejects.toThrow('401')
  await expect(connect('clerk')).rejects.toThrow('401')
})

it('stores a repeated message once, tells every device, and reports its reading', async () => {
  // Two sockets of the same user and one of the other member, to tell self-sync from ordinary
  // delivery.
  const [phone, tablet, peer] = [await connect('driver'), await connect('driver'), await connect('driver2')]
  const conversationId = chats.driverAndDriver2
  const frame = { type: 'text', conversationId, content: 'hi', clientMsgId: 'c_1' }
  phone.send(frame)
  phone.send(frame)
  // A chat in which the driver is refused. The error must carry c_2, which shows that the client
  // can tell the failed message from the two that went through.
  phone.send({ ...frame, conversationId: chats.support, clientMsgId: 'c_2' })
  await phone.expectFrames('error', [{ clientMsgId: 'c_2' }])
  // Both copies are acknowledged, yet the tablet gets one message and the peer's unread count is
  // 1, so the second was not stored.
  await phone.expectFrames('send_ack', [{ clientMsgId: 'c_1' }, { clientMsgId: 'c_1' }])
  await tablet.expectFrames('message', [{ syncMode: 'self_sync' }])
  await peer.expectFrames('message', [{ message: { messageType: 1, content: 'hi' } }])
  expect(await call('driver2', `GET /conversations/${conversationId}`)).toMatchObject({ unreadCount: 1 })

  peer.send({ type: 'read_receipt', conversationId })
  // The sender is not counted among the readers: in a chat of two the total is 1.
  await phone.expectFrames('read_receipt', [{ readCount: 1, totalCount: 1 }])
  expect(await call('driver2', `GET /conversations/${conversationId}`)).toMatchObject({ unreadCount: 0 })
})

it('replays what was missed, the user’s own messages as such', async () => {
  // Both messages are sent while the driver has no socket open, so they can arrive only as a
  // replay on connecting.
  await office.chat.send('driver2', chats.driverAndDriver2, 'theirs')
  await office.chat.send('driver', chats.driverAndDriver2, 'mine')
  const data = [{ message: { content: 'theirs' } }, { syncMode: 'self_sync' }]
  await (await connect('driver')).expectFrames('offline_messages', [{ data }])
})

it('pages back to an old mention', async () => {
  const path = `/conversations/${chats.dispatch}`
  const page = async (query = '') =>
    (await call<{ list: { messageId: number }[] }>('driver', `GET ${path}/messages?${query}`)).list
  // Each page runs from oldest to newest, so its first id is the cursor for the page before it.
  const second = await page(`lastMessageId=${(await page())[0]?.messageId}`)
  const third = await page(`lastMessageId=${second[0]?.messageId}`)
  // With the default page of 100, full first and second pages and a third of 50 mean 250 messages
  // in the chat.
  expect([second.length, third.length]).toEqual([100, 50])
  // The pending mention is the twentieth message of the oldest page, so a client must page back
  // twice to reach it.
  expect(await call('driver', `GET ${path}/mentions/pending`)).toEqual([{ messageId: third[19]?.messageId }])
})

it('lets a group be governed by its owner and administrators only', async () => {
  // The order brings its customer into the group without being listed in memberIds.
  const body = { conversationName: 'G', memberIds: [driver.id, reviewer.id], orderId: orderNumber(2) }
  const group = await call<{ conversationId: number }>('manager', 'POST /conversations/group', body)
  const path = `/conversations/${group.conversationId}`
  const rename = () => call('driver', `PUT ${path}/name`, { conversationName: 'H' })
  // The same rename fails for a plain member and succeeds once the manager has made the driver an
  // administrator.
  await expect(rename()).rejects.toThrow('没有权限')
  await call('manager', `PUT ${path}/members/${driver.id}/role`, { role: 1 })
  await rename()
  await call('driver', `DELETE ${path}/members/${reviewer.id}`)
  // The manager is the owner and deletes their own membership, which counts as leaving.
  await call('manager', `DELETE ${path}/members/${demoAccounts.manager.id}`)
  // With the reviewer expelled and the manager gone, the driver is the only staff member left and
  // inherits ownership, role 2. The other entry is the order's customer, memberType 2.
  expect(await call('driver', `GET ${path}/members`)).toMatchObject([{ role: 2 }, { memberType: 2 }])
})

it('gives a waiting customer to one agent, who may pass them on', async () => {
  await call('manager', `POST /support/${chats.waiting1}/claim`)
  // The first claim settles it: a second agent is refused, and the queue below holds only the
  // other waiting customer.
  await expect(call('driver', `POST /support/${chats.waiting1}/claim`)).rejects.toThrow('已被')
  expect(await call('driver', 'GET /support/queue')).toMatchObject([{ conversationId: chats.waiting2 }])
  await call('manager', `POST /support/${chats.waiting1}/transfer?targetStaffUserId=${driver.id}`)
  // The chat reaches the new agent with one unread message, so the transfer does not go unnoticed.
  expect(await call('driver', `GET /conversations/${chats.waiting1}`)).toMatchObject({ unreadCount: 1 })
})

it('saves a message once and sends it again', async () => {
  const { messageId } = await office.chat.send('manager', chats.dispatch, 'keep this')
  const save = () => call('driver2', 'POST /favorites/from-message', { messageId })
  // The two awaits run one after the other, so the second save meets the stored favourite.
  expect([await save(), await save()]).toEqual([{ duplicated: false }, { duplicated: true }])
  const [favorite] = await call<{ favoriteId: number }[]>('driver2', 'GET /favorites')
  const sent = await call('driver2', `POST /favorites/${favorite?.favoriteId}/send`, {
    conversationId: chats.notices,
  })
  // The manager wrote the original, but the copy is sent in the name of the user who saved it.
  expect(sent).toMatchObject({ content: 'keep this', fromUserId: driver2.id })
})
