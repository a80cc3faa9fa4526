/*
 * Serves the conversation list, single conversations, private chats and the settings a member has
 * for each of them. Whatever is set here, such as hidden, pinned or marked unread, sits on the
 * caller's own member entry and leaves the other members' view alone. Routes with a conversation
 * id find that entry through seatIn, while rowFor turns a conversation into the row the caller
 * sees.
 */
import type { Api, Call } from '../core/api.ts'
import { ok, page, refuse } from '../core/reply.ts'
import { holds } from '../core/roles.ts'
import { staff } from '../core/staff.ts'
import { CHAT, seatIn } from './access.ts'
import { findPerson, requirePerson } from './people.ts'
import { readConversation } from './reading.ts'
import { DIRECT, findMember, newConversation, type Conversation } from './records.ts'
import { conversationRow } from './rows.ts'
import { conversations } from './tables.ts'

/**
 * Maps the last part of a settings path to the member field it sets; the body carries the value
 * under that same field name.
 */
const settings = { mute: 'isMuted', fold: 'isFolded', mark: 'isMarked', pin: 'isPinned' } as const

/** Pinned ones first, then the most recent. A search also finds hidden ones. */
function listOf({ tenant, user, query }: Call) {
  // Without a keyword this is the empty string, which each row's text includes, so the filter
  // below then lets all rows through.
  const keyword = query.keyword?.toLowerCase() ?? ''
  // A conversation without a last message is placed by the time it was created.
  const timeOf = (row: ReturnType<typeof conversationRow>) => row.lastMessageTimeMs ?? row.createTimeMs
  return conversations(tenant)
    .rows.flatMap((conversation) => {
      // No member entry means the caller is not in the conversation, and the empty array drops it
      // from the list.
      const member = findMember(conversation, user.id)
      return member && (keyword || !member.isHidden) ? [conversationRow(tenant, conversation, member)] : []
    })
    .filter((row) =>
      [row.conversationName, row.orderId, row.lastMessageContent].join('\n').toLowerCase().includes(keyword),
    )
    .sort((one, other) => other.isPinned - one.isPinned || timeOf(other) - timeOf(one))
}

/**
 * Chats that belong to an order are passed over, so two people can have one of those beside their
 * private one. The caller's own id finds nothing, as both member checks would otherwise match the
 * same person.
 */
const findPrivate = ({ tenant, user }: Call, otherId: number) =>
  conversations(tenant).rows.find(
    (one) =>
      one.type === DIRECT &&
      !one.orderId &&
      otherId !== user.id &&
      findMember(one, user.id) &&
      findMember(one, otherId),
  )

/**
 * Gives null for a missing conversation or one the caller is not in, so the lookup of a private
 * chat can answer ok without creating anything.
 */
export function rowFor({ tenant, user }: Call, conversation?: Conversation) {
  const member = conversation && findMember(conversation, user.id)
  return member ? conversationRow(tenant, conversation, member) : null
}

export function conversationRoutes(api: Api) {
  const path = '/im/conversations'

  api.get('/im/contacts', CHAT, ({ tenant }) => {
    const colleagues = staff(tenant).rows.filter((one) => holds(one, CHAT))
    return ok(colleagues.map(({ id }) => findPerson(tenant, id)))
  })

  api.get(path, CHAT, (call) => page(listOf(call), call.query))
  api.get(`${path}/:id`, CHAT, (call) => ok(rowFor(call, seatIn(call).conversation)))

  api.get(`${path}/private/:userId`, CHAT, (call) =>
    ok(rowFor(call, findPrivate(call, Number(call.params.userId)))),
  )

  api.post(`${path}/private`, CHAT, (call) => {
    const { tenant, user, body } = call
    const { userId } = requirePerson(tenant, body.targetUserId)
    if (userId === user.id) refuse('不能和自己聊天')
    const found = findPrivate(call, userId)
    // An existing chat is reused, so asking again does not add a second one for the same pair.
    return ok(rowFor(call, found ?? conversations(tenant).insert(newConversation(DIRECT, [user.id, userId]))))
  })

  api.post(`${path}/:id/read`, CHAT, ({ tenant, user, params }) => {
    readConversation(tenant, user.id, params.id)
    return ok()
  })

  api.post(`${path}/:id/unread`, CHAT, (call) => {
    seatIn(call).member.isMarkedUnread = true
    return ok()
  })

  api.delete(`${path}/:id/hide`, CHAT, (call) => {
    // Lasts only until the next message, as storeMessage clears the flag for each member.
    seatIn(call).member.isHidden = true
    return ok()
  })

  for (const [verb, field] of Object.entries(settings)) {
    api.put(`${path}/:id/${verb}`, CHAT, (call) => {
      const value = call.body[field]
      // Only a real boolean is stored; text such as 'true' is refused, as is a missing value.
      seatIn(call).member[field] = typeof value === 'boolean' ? value : refuse('请求参数不正确')
      return ok()
    })
  }
}
