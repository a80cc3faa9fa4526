/*
 * Decides which conversations each filter of the chat list lets through. `chatFilters` gives every
 * key a label, an icon and a test, and `filterChats` runs the test of the chosen key over the
 * rows, leaving their order as it was. The filters overlap: an unread group is found under several
 * of them.
 */
import { tr } from '@/locales'
import type { ImConversation } from '../conversation'

const isGroup = (chat: ImConversation) => chat.type === 'group'

/** The group of an order, with its customer in it. */
export const isExternalGroup = (chat: ImConversation) => isGroup(chat) && chat.orderId.trim() !== ''

/** A folded direct conversation stays among the rows. */
export const isFoldedGroup = (chat: ImConversation) => isGroup(chat) && chat.isFolded

interface ChatFilter {
  /**
   * A function, so that `tr` runs when the label is asked for and not once as the module loads.
   */
  label: () => string
  /** A `vy-ui-icon` name, or "@". */
  icon: string
  matches: (chat: ImConversation) => boolean
}

/** In the order of the menu. */
export const chatFilters = {
  all: { label: () => tr('全部'), icon: 'chatboxes', matches: () => true },
  unread: { label: () => tr('未读'), icon: 'list', matches: (chat) => chat.unread > 0 },
  mention: { label: () => tr('@我'), icon: '@', matches: (chat) => chat.hasPendingMention },
  marked: { label: () => tr('群标记'), icon: '★', matches: (chat) => chat.isMarked },
  'internal-group': {
    label: () => tr('内部群聊'),
    icon: 'staff-filled',
    // Together with `isExternalGroup` this puts each group on exactly one side; an order number of
    // blanks counts as none.
    matches: (chat) => isGroup(chat) && !isExternalGroup(chat),
  },
  'external-group': { label: () => tr('外部群聊'), icon: 'chatboxes', matches: isExternalGroup },
  direct: { label: () => tr('私聊'), icon: 'person-filled', matches: (chat) => chat.type === 'direct' },
} satisfies Record<string, ChatFilter>

/**
 * The literal keys survive because the table uses `satisfies`; annotating it as a `Record<string,
 * ChatFilter>` would widen this to `string`.
 */
export type ChatFilterKey = keyof typeof chatFilters

/**
 * No test looks at `isFolded`, so folded groups come through as well.
 */
export const filterChats = (chats: readonly ImConversation[], key: ChatFilterKey) =>
  chats.filter(chatFilters[key].matches)
