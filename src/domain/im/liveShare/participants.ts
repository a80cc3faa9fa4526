import { toPoint, type Point } from '@/domain/geo/location'
import { toRecord } from '@/domain/values'
import type { ImFrame } from '../frames'
import { compareMessageIds, numberOf, textOf } from '../wire'

/** Another member who shares their position. */
export interface Participant extends Point {
  userId: string
  nickName: string
  avatar: string
}

type Fields = Record<string, unknown>

/**
 * Reads a start or an update frame's sender; null ignores the frame. `known` is their entry so far, for
 * updates only.
 */
export type SenderRule = (frame: Fields, known?: Participant) => Omit<Participant, 'userId'> | null

export const pointOf = ({ latitude, longitude }: Fields) => toPoint(textOf(latitude), textOf(longitude))

const personOf = ({ nickName, avatar }: Fields, known?: Participant) => ({
  nickName: textOf(nickName) || (known?.nickName ?? ''),
  avatar: textOf(avatar) || (known?.avatar ?? ''),
})

/** The dot map's rule: a frame without a position is ignored, and an update may change name and avatar. */
export const senderWithPosition: SenderRule = (frame, known) => {
  const point = pointOf(frame)
  return point && { ...point, ...personOf(frame, known) }
}

/** The avatar map's rule: a sender without a position is listed at 0, 0, and an update changes only the position. */
export const senderAsIntroduced: SenderRule = (frame, known) =>
  known
    ? { ...known, ...pointOf(frame) }
    : { latitude: numberOf(frame.latitude), longitude: numberOf(frame.longitude), ...personOf(frame) }

interface Room {
  participants: readonly Participant[]
  myUserId: string
  /** For a member whom the server lists without a position. */
  fallback: Point
  readSender: SenderRule
}

const inOrder = (participants: Participant[]) =>
  participants.sort((one, other) => compareMessageIds(one.userId, other.userId) ?? 0)

/** The server's list is whole: whoever is not on it has left, perhaps while the socket was down. */
function membersAsListed({ participants, myUserId, fallback }: Room, members: Fields[]) {
  const all: Participant[] = []
  for (const member of members) {
    const userId = textOf(member.userId)
    if (!userId || userId === myUserId || all.some((one) => one.userId === userId)) continue
    const known = participants.find((one) => one.userId === userId)
    all.push(known ?? { userId, ...(pointOf(member) ?? fallback), ...personOf(member) })
  }
  return inOrder(all)
}

/** The participants after a frame of their conversation, by rising user id. Null when it is ignored. */
export function applyShareFrame(room: Room, frame: ImFrame): Participant[] | null {
  if (frame.type === 'location_share_start_ack') {
    const { existingMembers } = frame
    const isNews = Array.isArray(existingMembers) && existingMembers.length + room.participants.length > 0
    return isNews ? membersAsListed(room, existingMembers.map(toRecord)) : null
  }
  const userId = textOf(frame.fromUserId)
  if (!userId || userId === room.myUserId) return null
  const known = room.participants.find((one) => one.userId === userId)
  const others = room.participants.filter((one) => one !== known)
  if (frame.type === 'location_share_end') return known ? others : null

  const isUpdate = frame.type === 'location_share_update'
  if (!isUpdate && frame.type !== 'location_share_start') return null
  const sender = room.readSender(frame, isUpdate ? known : undefined)
  return sender && inOrder([...others, { ...sender, userId }])
}
