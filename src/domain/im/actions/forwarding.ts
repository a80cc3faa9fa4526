/*
 * Turns server rows into conversations to forward to, and puts the user's selection and the
 * outcome into words. Rows become targets first, and the search then narrows that list by name.
 * The two text functions stand apart from this: one describes what is about to be sent, the other
 * what became of it.
 */
import { toRecord, type Id } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import { remoteAddress } from '../addresses'
import { stripBracketedAgentLabel } from '../chat/chatTitle'
import { conversationTypeOf } from '../conversation'
import { holdsKeyword } from '../keyword'
import type { ImMessage } from '../message'
import { getReplyPreview } from '../chat/replies'
import { getMessageTextContent } from '../chat/textSegments'
import { idOf, textOf } from '../wire'

export interface ForwardTarget {
  id: Id
  type: 'direct' | 'group'
  name: string
  avatar: string
}

export const toForwardTargets = (rows: unknown[]): ForwardTarget[] =>
  rows.map(toRecord).flatMap((row) => {
    // A row without a usable id vanishes here, because `flatMap` spreads the empty array into
    // nothing. The remaining rows keep their order.
    const id = idOf(row.conversationId)
    if (id === null) return []
    return {
      id,
      type: conversationTypeOf(row),
      name: stripBracketedAgentLabel(textOf(row.conversationName) || tr('未命名会话')),
      avatar: remoteAddress(row.conversationAvatar),
    }
  })

export const filterForwardTargets = (targets: ForwardTarget[], keyword: string) =>
  targets.filter(({ name }) => holdsKeyword([name], keyword.trim()))

/**
 * The label alone remains where a file has no name: the outer trim takes off the space that would
 * have stood before it. A location prefers its title to its address.
 */
function previewOf(message: ImMessage): string {
  switch (message.type) {
    case 'text':
      return message.text
    case 'system':
      return getMessageTextContent(message) || tr('[系统消息]')
    case 'image':
    case 'voice':
    case 'video':
      return getReplyPreview(message)
    case 'file':
      return (tr('[文件] ') + textOf(message.fileName)).trim()
    case 'location':
      return tr('[位置] ') + (message.title || message.address || '')
    case 'order':
      return tr('[订单] ') + textOf(message.order?.orderId)
    case 'location_share':
      return message.text || tr('[消息]')
  }
}

export function getForwardPreview(messages: readonly ImMessage[]): string {
  // Two or more messages are only counted; a single one is quoted, and an empty selection gives an
  // empty text.
  if (messages.length > 1) return fillIn(tr('已选择 {count} 条消息'), { count: messages.length })
  return messages[0] ? previewOf(messages[0]) : ''
}

/** `sent` messages went to each of `done` conversations; `failed` others did not get them all. */
export function getForwardReport({ sent, done, failed }: { sent: number; done: number; failed: number }) {
  // With 3 done and 1 failed the text is "成功3个，失败1个", and `sent` is left out.
  if (failed === 0) return fillIn(tr('已转发{sent}条到{done}个会话'), { sent, done })
  return done === 0 ? tr('转发失败') : fillIn(tr('成功{done}个，失败{failed}个'), { done, failed })
}
