export const MessageType = {
  text: 1,
  image: 2,
  location: 3,
  order: 4,
  system: 5,
  voice: 6,
  location_share: 7,
  file: 8,
  video: 9,
}
export type TypeName = keyof typeof MessageType

export const Role = { member: 0, admin: 1, owner: 2 }
export const DIRECT = 1
export const GROUP = 2
/** The sender of notices. */
export const SYSTEM = 0
/** What a support conversation's `orderId` begins with. */
export const SUPPORT = 'SUPPORT:'

/** One person's place in a conversation. */
export interface Member {
  userId: number
  role: number
  isMuted: boolean
  isFolded: boolean
  isMarked: boolean
  isPinned: boolean
  /** Until the next message. */
  isHidden: boolean
  isMarkedUnread: boolean
  /** The id of the last message they have read. */
  readUpTo: number
  pendingMentions: number[]
  /** Messages that none of their devices has acknowledged. */
  undelivered: number[]
}

export interface Conversation {
  id: number
  type: number
  /** A direct conversation has none: each side sees the other's. */
  name: string
  orderId: string
  customerTag: number | null
  members: Member[]
  createTimeMs: number
}

export interface Message {
  id: number
  conversationId: number
  clientMsgId: string
  type: TypeName
  content: string
  /** A JSON text. */
  extraData: string | null
  fromUserId: number
  sendTimeMs: number
  recallTimeMs: number | null
}

export const newMember = (userId: number, fields: Partial<Member> = {}): Member => ({
  userId,
  role: Role.member,
  isMuted: false,
  isFolded: false,
  isMarked: false,
  isPinned: false,
  isHidden: false,
  isMarkedUnread: false,
  readUpTo: 0,
  pendingMentions: [],
  undelivered: [],
  ...fields,
})

/** The first member of a group owns it. */
export const newConversation = (
  type: number,
  userIds: number[],
  fields: Partial<Conversation> = {},
): Omit<Conversation, 'id'> => ({
  type,
  name: '',
  orderId: '',
  customerTag: null,
  members: [...new Set(userIds)].map((userId, index) =>
    newMember(userId, type === GROUP && index === 0 ? { role: Role.owner } : {}),
  ),
  createTimeMs: Date.now(),
  ...fields,
})

export const findMember = ({ members }: Conversation, userId: unknown) =>
  members.find((member) => member.userId === Number(userId))

export const groupTags = [
  { id: 1, tagName: '优质客户', tagCode: 'group_premium' },
  { id: 2, tagName: '普通客户', tagCode: 'group_normal' },
  { id: 3, tagName: '低优先级', tagCode: 'group_low' },
]
