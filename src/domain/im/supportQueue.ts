/*
 * Reads raw rows into queue items, boils a list of them down to one text for comparison, and
 * settles who may see the queue. Row fields go through `idOf` and `textOf`, so a value of the
 * wrong type becomes a default and not an error.
 */
import { holdsPermission, type UserRights } from '@/domain/permission/rights'
import type { Id } from '@/domain/values'
import { stripSupportAgentLabel } from './conversation'
import { idOf, textOf } from './wire'

/** A customer's conversation that nobody has claimed yet. */
export interface SupportQueueItem {
  conversationId: Id
  conversationName: string
  creatorName: string
  lastMessageContent: string
  lastMessageType: number | string
  /**
   * The row's creation time when it has no message time, and empty when it has neither.
   */
  lastMessageTime: number | string
  orderId: string
}

export const toSupportQueueItem = (row: Record<string, unknown>): SupportQueueItem => ({
  conversationId: idOf(row.conversationId) ?? '',
  conversationName: stripSupportAgentLabel(textOf(row.conversationName) || '客服会话'),
  creatorName: textOf(row.creatorName),
  lastMessageContent: textOf(row.lastMessageContent),
  lastMessageType: idOf(row.lastMessageType) ?? 0,
  lastMessageTime: idOf(row.lastMessageTime) ?? idOf(row.createTime) ?? '',
  orderId: textOf(row.orderId),
})

/** Differs whenever somebody joins, leaves or writes again. */
export const snapshotOf = (items: SupportQueueItem[]) =>
  items.map((item) => `${item.conversationId}:${item.lastMessageTime}:${item.orderId}`).join('|')

/**
 * Holding one of these is enough.
 */
const QUEUE_PERMISSIONS = [
  'support:conversation:claim',
  'system:message:menu',
  'system:message:query',
  'system:message:manage',
]

/** Unlike other rights, this one does not come with an administrator's role. */
export const maySeeSupportQueue = (user: UserRights & { isDispatcher: string }) =>
  String(user.isDispatcher) === '1' || QUEUE_PERMISSIONS.some((one) => holdsPermission(user, one))

/**
 * Goes by the wording of the error, so a text with 403 anywhere in it counts as a refusal.
 */
export const isQueueRefusal = (errorText: string) =>
  /No permission to view support queue|没有权限|403/.test(errorText)
