import { newClientMsgId, type ImFrame } from '@/domain/im/frames'
import {
  buildResendPayload,
  composeMessage,
  type Drafts,
  type MessagePayload,
  type SendableType,
} from '@/domain/im/kinds'
import type { ImMessage } from '@/domain/im/message'
import { acknowledged } from '@/domain/im/receipts'
import { idOf, textOf } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store/modules/user'
import { getToken } from '@/utils/auth'
import { websocket } from '@/utils/websocket'
import type { ImState } from './state'
import type { Unsent } from './unsent'

interface Sending {
  conversationId: Id
  /** The file that could not be uploaded: the message then waits in the list, with its retry. */
  localPath?: string
  /** Of the message that waited so, and now goes out in its place. */
  clientMsgId?: string
}

/** An own message shows at once as "sending"; only the server or a refusing socket moves it on. */
export function createSending(state: ImState, connectNow: () => boolean, unsent: Unsent) {
  function handOver(conversationId: Id, message: ImMessage, payload: MessagePayload | null) {
    const { clientMsgId } = message
    connectNow()
    const isAccepted = !!payload && websocket.send({ ...payload, conversationId, clientMsgId })
    if (websocket.queue.isWaiting(clientMsgId)) showToast(tr('网络连接中，消息将自动发送'))
    if (isAccepted) unsent.forget(clientMsgId)
    else unsent.fail(conversationId, (one) => one.clientMsgId === clientMsgId)
    return isAccepted
  }

  const sender =
    <Type extends SendableType>(type: Type) =>
    async (draft: Drafts[Type] & Sending): Promise<ImMessage> => {
      const { conversationId, localPath } = draft
      const { userId, avatar } = useUserStore()
      const now = Date.now()
      const clientMsgId = draft.clientMsgId ?? newClientMsgId(userId, now)
      const { message, payload } = composeMessage(type, draft, { clientMsgId, avatar, now })
      // An upload may end after the logout, and must leave nothing for the next user.
      if (!getToken()) return { ...message, status: 'failed' }
      const own: ImMessage = localPath ? { ...message, localPath } : message
      const isNew = state.ADD_MESSAGE({ conversationId, message: own })
      if (!isNew) state.patchMessage(conversationId, clientMsgId, { localPath, ...own })
      return handOver(conversationId, own, localPath ? null : payload) ? own : { ...own, status: 'failed' }
    }

  /** Keeps the client id, by which the server drops the message if it did get it the first time. */
  async function resendMessage({
    conversationId,
    message,
  }: {
    conversationId: Id
    message?: ImMessage | null
  }) {
    if (!message || !getToken()) return false
    state.UPDATE_MESSAGE_STATUS({ conversationId, messageId: message.id, status: 'sending' })
    return handOver(conversationId, message, buildResendPayload(message))
  }

  function handleSendAck(frame: ImFrame) {
    const conversationId = idOf(frame.conversationId) ?? ''
    const clientMsgId = textOf(frame.clientMsgId)
    const sent = state.getConversationMessages(conversationId).find((one) => one.clientMsgId === clientMsgId)
    if (!clientMsgId || !sent) return console.warn('[im] send_ack for no known message', clientMsgId)

    const settled = acknowledged(sent, frame)
    state.updateMessages(conversationId, (message) => (message === sent ? settled : message))
    const { id: messageId, sendTime, sendTimeMs } = settled
    bus.emit('im:sendAck', { conversationId, clientMsgId, messageId, sendTime, sendTimeMs })
  }

  function handleSendError({ conversationId, clientMsgId, msg }: ImFrame) {
    unsent.fail(textOf(conversationId), (message) => message.clientMsgId === textOf(clientMsgId))
    if (textOf(msg)) showToast(textOf(msg))
  }

  return {
    sendTextMessage: sender('text'),
    sendImageMessage: sender('image'),
    sendLocationMessage: sender('location'),
    sendOrderMessage: sender('order'),
    sendVoiceMessage: sender('voice'),
    sendVideoMessage: sender('video'),
    sendFileMessage: sender('file'),
    resendMessage,
    handleSendAck,
    handleSendError,
  }
}
