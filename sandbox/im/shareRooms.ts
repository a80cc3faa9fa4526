/*
 * Runs live location sharing. The sharers are held in memory in one set for all tenants, and a
 * room is just those whose conversation is the same; it exists while it has a sharer. A start adds
 * a sharer, updates change the position in place, and an end or a closed socket removes it, with
 * the members told at each step. The message history gets one card per opened room, which is
 * rewritten when the last sharer leaves.
 */
import { refuse } from '../core/reply.ts'
import { timeText } from '../core/time.ts'
import { storeMessage } from './delivery.ts'
import { push, type Device, type Frame } from './devices.ts'
import { requirePerson } from './people.ts'
import type { Conversation } from './records.ts'
import { messagesOf, seatOf } from './tables.ts'

const START = 'location_share_start'
const END = 'location_share_end'

/** Somebody who shares their position with a conversation, from one device. */
interface Sharer {
  device: Device
  conversation: Conversation
  latitude: number
  longitude: number
}

const sharers = new Set<Sharer>()

/**
 * Compares the records themselves, not ids: seeded conversations have the same ids in every
 * tenant, so ids alone would mix their rooms.
 */
const roomOf = (conversation: Conversation) => [...sharers].filter((one) => one.conversation === conversation)

/**
 * Only the device that started a share finds it, so the user's other devices can't move or end it.
 */
const findSharer = (device: Device, { conversationId }: Frame) =>
  [...sharers].find((one) => one.device === device && one.conversation.id === Number(conversationId))

const readPoint = ({ latitude, longitude }: Frame) =>
  typeof latitude === 'number' && typeof longitude === 'number'
    ? { latitude, longitude }
    : refuse('位置信息不完整')

function describe({ device, latitude, longitude }: Sharer) {
  const { userId, nickName, avatar } = requirePerson(device.tenant, device.userId)
  return { userId, nickName, avatar, latitude, longitude }
}

function tellOthers(sharer: Sharer, fields: Frame) {
  const { userId: fromUserId, ...position } = describe(sharer)
  const { device, conversation } = sharer
  const frame = { conversationId: conversation.id, fromUserId, ...position, ...fields }
  // Skips by user, not by device: the sharer's other devices get no frame either.
  for (const { userId } of conversation.members) if (userId !== fromUserId) push(device.tenant, userId, frame)
}

/** Whoever opens a room posts its card. */
export function startShare(device: Device, frame: Frame) {
  const { tenant, userId } = device
  const { conversation } = seatOf(tenant, userId, frame.conversationId)
  const sharer = { device, conversation, ...readPoint(frame) }
  // Taken before the user's earlier share is removed. A lone sharer who starts again still finds a
  // room of 1, so no second card is posted.
  const room = roomOf(conversation)
  for (const earlier of room) if (earlier.device.userId === userId) sharers.delete(earlier)
  // Filtered anew after the removal, so that the user isn't listed among those already there.
  const existingMembers = roomOf(conversation).map(describe)
  sharers.add(sharer)

  const draft = { fromUserId: userId, type: 'location_share', content: START } as const
  // Those who join an open room post nothing; their `messageId` stays undefined and the current
  // time is used.
  const card = room.length === 0 ? storeMessage(tenant, conversation, draft) : undefined
  const sendTimeMs = card?.sendTimeMs ?? Date.now()
  const posted = { messageId: card?.id, sendTime: timeText(sendTimeMs), sendTimeMs }
  const { nickName, avatar } = describe(sharer)
  const own = { conversationId: conversation.id, nickName, avatar, existingMembers }
  device.send({ type: 'location_share_start_ack', ...own, ...posted })
  tellOthers(sharer, { type: START, ...posted })
}

/** Only a start opens a share, also again after a lost socket. */
export function updateShare(device: Device, frame: Frame) {
  const sharer = findSharer(device, frame)
  // The point is read before anything is assigned, so a refused one leaves the last position as it
  // was.
  if (sharer) tellOthers(Object.assign(sharer, readPoint(frame)), { type: 'location_share_update' })
}

function leaveRoom(sharer: Sharer) {
  const { device, conversation } = sharer
  // Removed first, or the room would never look empty.
  sharers.delete(sharer)
  const roomEmpty = roomOf(conversation).length === 0
  const cards = messagesOf(device.tenant, conversation.id).filter(({ type }) => type === 'location_share')
  // Rewrites the stored messages in place, including cards of earlier rooms in this conversation.
  if (roomEmpty) for (const card of cards) card.content = END
  const frame = { type: END, conversationId: conversation.id, fromUserId: device.userId, roomEmpty }
  for (const { userId } of conversation.members) push(device.tenant, userId, frame)
}

export function endShare(device: Device, frame: Frame) {
  const sharer = findSharer(device, frame)
  if (sharer) leaveRoom(sharer)
}

export function endSharesOf(device: Device) {
  // A device can share with several conversations, so the loop goes on after a match. Deleting
  // from a set while iterating over it is fine in JavaScript.
  for (const sharer of sharers) if (sharer.device === device) leaveRoom(sharer)
}
