const KINDS = [
  'text',
  'image',
  'location',
  'order',
  'system',
  'voice',
  'share',
  'file',
  'video',
  'unknown',
] as const

export type Kind = (typeof KINDS)[number]

const FRAME_TYPES = `connect message offline_messages send_ack error read read_receipt batch_read recall surprise
  location_share_start location_share_start_ack location_share_update location_share_end constructor __proto__`

const FRAME_FIELDS = `conversationId message data syncMode messageId clientMsgId sendTime sendTimeMs msg readCount
  totalCount readByUserId readByUserName lastReadMessageId fromMessageId toMessageId recallUserName fromUserId
  nickName avatar latitude longitude existingMembers roomEmpty`

const ROW_FIELDS = `content fromUserId fromNickName fromAvatar senderType sendTime sendTimeMs recallTime recallTimeMs`

/** Whatever any kind of message keeps in its content or its extra data. */
const DETAIL_FIELDS = `title name address latitude longitude placeId id orderId status pickUp pickUpTime return
  returnTime car orderNotes url imageUrl videoUrl fileUrl fileName fileSize fileType size contentType duration width
  height thumbUrl posterUrl localPosterPath eventType bizType`

const filled = (fields: string, value: unknown) =>
  Object.fromEntries(fields.split(/\s+/).map((field) => [field, value]))

let serial = 0

/** A message of that kind with `value` in every field; its ids also get a number, or it would pass for a repeat. */
export function hostileMessage(conversationId: number, kind: Kind, value: unknown) {
  const details = filled(DETAIL_FIELDS, value)
  const id = `${typeof value === 'string' ? value : ''}#${++serial}`
  const reply = { ...filled('senderId senderName type preview', value), messageId: `${id}?` }
  const message = {
    ...filled(ROW_FIELDS, value),
    ...(['location', 'order', 'file'].includes(kind) && { content: JSON.stringify(details) }),
    messageId: id,
    clientMsgId: id,
    messageType: KINDS.indexOf(kind) + 1,
    extraData: JSON.stringify({ ...details, reply, mentions: [value, filled('userId nickName', value)] }),
  }
  return { type: 'message', conversationId, message }
}

/** What is no frame, every type of frame with `value` in every field, and messages whose fields are no texts. */
export const hostileFrames = (conversationId: number, value: string) => [
  ...['', '{"type":', 'null', '[]', '{"type":{}}', '\u0000\uFFFD', value],
  ...FRAME_TYPES.split(/\s+/).flatMap((type) => {
    const frame = { ...filled(FRAME_FIELDS, value), type }
    return [frame, { ...frame, conversationId }]
  }),
  { ...hostileMessage(conversationId, 'text', value), conversationId: value },
  {
    type: 'offline_messages',
    data: [null, [null], { toString: 1, valueOf: 1 }, 1e300].flatMap((odd) => [
      odd,
      ...KINDS.map((kind) => hostileMessage(conversationId, kind, odd)),
    ]),
  },
  ...KINDS.map((kind) => hostileMessage(conversationId, kind, value)),
]
