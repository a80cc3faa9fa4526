import { isBlank, toText } from '@/domain/values'
import {
  isChatPayload,
  isReminder,
  listIn,
  REMINDER_KINDS,
  REMINDER_LIST_PAGE,
  type PushPayload,
} from './payload'

const ORDER_DETAIL_PAGE = '/pages/order/orderDetail'

export interface PushTarget {
  method: 'navigateTo' | 'reLaunch'
  /** A payload's own `path` may bring its query along. */
  path: string
  query?: Record<string, string>
}

/** A page opened above the current one, with the fields that have a value as its query. */
function above(path: string, fields: Record<string, unknown>): PushTarget {
  const given = Object.entries(fields)
    .filter(([, value]) => !isBlank(value))
    .map(([name, value]) => [name, toText(value)])
  return { method: 'navigateTo', path, query: Object.fromEntries(given) }
}

function chatTarget(payload: PushPayload): PushTarget {
  if (!payload.conversationId) return { method: 'reLaunch', path: '/pages/message/index' }
  return above('/pages/message/chat', {
    chatId: payload.conversationId,
    name: payload.conversationName || payload.name,
    conversationType: payload.conversationType ?? payload.chatType,
    avatar: payload.conversationAvatar || payload.avatar,
  })
}

function reminderTab({ reminderType, messageType }: PushPayload) {
  const kinds = listIn(reminderType || messageType).join()
  return REMINDER_KINDS.includes(kinds) ? kinds : 'all'
}

function orderTarget(payload: PushPayload): PushTarget | undefined {
  if (payload.path)
    return { method: payload.reLaunch ? 'reLaunch' : 'navigateTo', path: toText(payload.path).trim() }
  if (isReminder(payload)) return above(REMINDER_LIST_PAGE, { tab: reminderTab(payload) })
  if (payload.orderDbId) return above(ORDER_DETAIL_PAGE, { id: payload.orderDbId })
  const orderId = payload.orderId || payload.orderNo || payload.saasOrderNo
  return orderId ? above(ORDER_DETAIL_PAGE, { orderId }) : undefined
}

/** The page that a tap on the notification opens, if any. */
export function pushTargetOf(payload: PushPayload): PushTarget | undefined {
  if (isChatPayload(payload)) return chatTarget(payload)
  return payload.type === 'order' ? orderTarget(payload) : undefined
}
