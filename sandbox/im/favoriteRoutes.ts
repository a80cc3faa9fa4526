/*
 * Keeps each user's saved chat messages and serves the routes that list, add, resend and delete
 * them. A favourite holds only a message id and the time of its last use, so type and content are
 * read from the message table whenever a favourite is listed or sent. Both saving routes go
 * through one helper that checks the whole request before it inserts anything. The routes that
 * name a favourite look it up among the caller's own rows.
 */
import type { Api, Call } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { demoAccounts } from '../core/staff.ts'
import { timeText } from '../core/time.ts'
import { CHAT } from './access.ts'
import { acceptMessage } from './delivery.ts'
import type { Message, TypeName } from './records.ts'
import { messageRow } from './rows.ts'
import { chats } from './seedChats.ts'
import { messages, messagesOf, visibleMessage } from './tables.ts'

interface Favorite {
  id: number
  userId: number
  messageId: number
  lastUsedAt: string | null
}

/**
 * Also the list that a whole batch is tested against, so a single file message in it refuses the
 * rest.
 */
const SAVED_TYPES: TypeName[] = ['text', 'image', 'location', 'order', 'system']

/**
 * A recalled message has a truthy recallTimeMs and is turned away even when its type is listed.
 */
const canBeSaved = ({ type, recallTimeMs }: Message) => SAVED_TYPES.includes(type) && !recallTimeMs

/** The driver and the admin start with the places, order cards and pictures of one of their chats. */
const favorites = defineCollection<Favorite>('favorites', (tenant) =>
  [
    { userId: demoAccounts.driver.id, chat: chats.managerAndDriver },
    { userId: demoAccounts.admin.id, chat: chats.adminAndManager },
  ].flatMap(({ userId, chat }) =>
    messagesOf(tenant, chat)
      .filter(({ type }) => ['location', 'order', 'image'].includes(type))
      .map(({ id }) => ({ userId, messageId: id, lastUsedAt: null })),
  ),
)

/**
 * Image, location and order messages carry JSON text, from which the pattern takes the first
 * matching string property without parsing. Content {"title":"Narita"} of a location gives the
 * title "Narita" and the preview "[位置] Narita"; a property that is absent gives an empty string,
 * not an error.
 */
function summaryOf({ type, content }: Message) {
  const field = (name: string) => new RegExp(`"${name}":"([^"]*)"`).exec(content)?.[1] ?? ''
  if (type === 'image') return { title: '图片', previewText: '[图片]' }
  if (type === 'location') return { title: field('title'), previewText: `[位置] ${field('title')}` }
  if (type === 'order') return { title: field('orderId'), previewText: `[订单] ${field('orderId')}` }
  // Text and system messages are plain text, so their own first 20 characters serve as the title.
  return { title: content.slice(0, 20), previewText: content }
}

const ownFavorites = ({ tenant, user }: Call) =>
  favorites(tenant).rows.filter(({ userId }) => userId === user.id)

/**
 * Searching only the caller's rows means another user's favourite id gets the same refusal as one
 * that does not exist.
 */
const namedFavorite = (call: Call) =>
  ownFavorites(call).find(({ id }) => id === Number(call.params.id)) ?? refuse('收藏不存在')

/** Answers for each message whether it was a favourite already. One that cannot be saved refuses all. */
function save(call: Call, messageIds: unknown[]): boolean[] {
  const { tenant, user } = call
  // Each id is resolved through the caller's view of the messages before the first insert, so a
  // refusal leaves no part of a batch saved.
  const chosen = messageIds.map((id) => visibleMessage(tenant, user.id, id).message)
  if (!chosen.every(canBeSaved)) refuse('该消息不支持收藏')
  return chosen.map(({ id }) => {
    // Looked up afresh for each id, so an id repeated in one batch is inserted once: [7, 7]
    // answers [false, true].
    const isKnown = ownFavorites(call).some(({ messageId }) => messageId === id)
    if (!isKnown) favorites(tenant).insert({ userId: user.id, messageId: id, lastUsedAt: null })
    return isKnown
  })
}

export function favoriteRoutes(api: Api) {
  const path = '/im/favorites'

  api.get(path, CHAT, (call) => {
    // The filter has made a new array, so reversing it in place does not reorder the table. A
    // limit that is absent, zero or not a number becomes 100.
    const newest = ownFavorites(call)
      .reverse()
      .slice(0, Number(call.query.limit) || 100)
    return ok(
      newest.map(({ id, messageId, lastUsedAt }) => {
        const message = messages(call.tenant).require(messageId)
        const payloadJson = JSON.stringify({ content: message.content, extraData: message.extraData })
        return { favoriteId: id, messageType: message.type, ...summaryOf(message), payloadJson, lastUsedAt }
      }),
    )
  })

  api.post(`${path}/from-message`, CHAT, (call) => ok({ duplicated: save(call, [call.body.messageId])[0] }))

  api.post(`${path}/batch-from-messages`, CHAT, (call) => {
    // Wrapping and flattening accepts either one id or an array of them. Known flags [false, true,
    // false] then give successCount 2 and duplicatedCount 1.
    const known = save(call, [call.body.messageIds].flat())
    const duplicatedCount = known.filter(Boolean).length
    return ok({ successCount: known.length - duplicatedCount, duplicatedCount })
  })

  api.post(`${path}/:id/send`, CHAT, (call) => {
    const { tenant, user, body } = call
    const favorite = namedFavorite(call)
    const { type, content } = messages(tenant).require(favorite.messageId)
    // A saved system notice goes out as ordinary text, since it is now the user who says it.
    const draft = { conversationId: body.conversationId, type: type === 'system' ? 'text' : type, content }
    const sent = acceptMessage(tenant, user.id, draft)
    // Stamped after the message is accepted, so a refused send leaves the old time in place.
    favorite.lastUsedAt = timeText()
    return ok(messageRow(tenant, sent))
  })

  api.delete(`${path}/:id`, CHAT, (call) => {
    favorites(call.tenant).remove(namedFavorite(call).id)
    return ok()
  })
}
