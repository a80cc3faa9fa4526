import { isRecord, splitList, toText } from '@/domain/values'

export const REMINDER_LIST_PAGE = '/pages/message/reminder-list'
export const REMINDER_KINDS = ['urgent', 'relocation', 'time_change']
const REMINDER_SOURCES = ['urgent_order', 'relocation_order', 'time_change_order', 'order_reminder']

/** What the server put into a notification, with all its fields. */
export type PushPayload = Record<string, unknown>

/** The items of a comma-separated field. */
export const listIn = (field: unknown) => splitList(toText(field))

export const isChatPayload = ({ type }: PushPayload) => type === 'im_message' || type === 'im'

export const isReminder = ({ source, reminderType, messageType }: PushPayload) =>
  REMINDER_SOURCES.includes(toText(source)) ||
  [...listIn(reminderType), ...listIn(messageType)].some((kind) => REMINDER_KINDS.includes(kind))

/** The conversation that a chat push concerns. A tap does not go by this: it ignores `chatId`. */
export function conversationOf(payload: PushPayload | null) {
  const id = payload && isChatPayload(payload) && (payload.conversationId || payload.chatId)
  return typeof id === 'string' || typeof id === 'number' ? id : undefined
}

/** Takes off one layer of JSON or of percent-encoding; anything else comes back as it is. */
function unwrap(value: unknown): unknown {
  if (typeof value !== 'string') return value
  for (const decode of [JSON.parse, decodeURIComponent]) {
    try {
      return decode(value)
    } catch {
      // Not in this encoding.
    }
  }
  return value
}

function payloadFromWords(words: string): PushPayload | null {
  if (/紧急订单|急单/.test(words)) return { type: 'order', reminderType: 'urgent', source: 'urgent_order' }
  return /消息|聊天/.test(words) ? { type: 'im' } : null
}

export function normalizePushPayload(
  message?: { payload?: unknown; title?: string; content?: string } | null,
): PushPayload | null {
  if (!message) return null
  const outer = message.payload || message.content
  const isWrapper = isRecord(outer) && !outer.type && typeof outer.payload === 'string'
  const payload = unwrap(unwrap(isWrapper ? outer.payload : outer))
  if (!isRecord(payload)) return null
  if (payload.type) return payload
  if (isReminder(payload) || toText(payload.path).startsWith(REMINDER_LIST_PAGE))
    return { ...payload, type: 'order' }
  return payloadFromWords([message.title, message.content].join(' '))
}
