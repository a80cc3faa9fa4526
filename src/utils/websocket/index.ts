import { isQueueable, newClientMsgId, parseFrame, type ImFrame } from '@/domain/im/frames'
import { idOf, numberOf, textOf } from '@/domain/im/wire'
import { toRecord, type Id } from '@/domain/values'
import { bus } from '@/platform/bus'
import { CLIENT_TYPE } from './address'
import { Connection } from './connection'

declare module '@/platform/bus' {
  interface AppEvents {
    'websocket:message': ImFrame
  }
}

type FrameHandler = (frame: ImFrame) => void

function callEach(handlers: Set<FrameHandler>, frame: ImFrame, failureLine: string) {
  for (const handler of [...handlers]) {
    try {
      handler(frame)
    } catch (error) {
      console.warn(failureLine, error)
    }
  }
}

/** The frames that travel over the connection. It knows nothing of conversations: the `im` store does. */
class SocketClient extends Connection {
  private readonly messageHandlers = new Set<FrameHandler>()
  /** These outlast `clearMessageHandlers`. */
  private readonly persistentMessageHandlers = new Set<FrameHandler>()

  onMessage = (handler: FrameHandler) => void this.messageHandlers.add(handler)
  offMessage = (handler: FrameHandler) => void this.messageHandlers.delete(handler)
  clearMessageHandlers = () => this.messageHandlers.clear()
  onPersistentMessage = (handler: FrameHandler) => void this.persistentMessageHandlers.add(handler)
  offPersistentMessage = (handler: FrameHandler) => void this.persistentMessageHandlers.delete(handler)

  /** True when the frame went out or waits in the queue. */
  send(given: ImFrame): boolean {
    const frame = { ...given }
    const conversationId = numberOf(frame.conversationId)
    // An id too long for a number would be rounded into another conversation's.
    if (conversationId > 0 && conversationId <= Number.MAX_SAFE_INTEGER) frame.conversationId = conversationId
    if (isQueueable(frame)) frame.clientMsgId ||= newClientMsgId(this.userId, CLIENT_TYPE, Date.now())
    return this.transmit(frame)
  }

  // The next six are part of a fixed interface, and nothing calls them: send through the `im` store, which also puts the
  // message on screen.

  sendText = (conversationId: Id, content: string) => this.send({ type: 'text', conversationId, content })

  sendImage = (conversationId: Id, content: string) => this.send({ type: 'image', conversationId, content })

  sendLocation = (conversationId: Id, location: object) =>
    this.send({ type: 'location', conversationId, content: JSON.stringify(location) })

  sendOrder = (conversationId: Id, order: object) =>
    this.send({ type: 'order', conversationId, content: JSON.stringify(order) })

  sendVoice = (conversationId: Id, content: string, duration: number, clientMsgId?: string) =>
    this.send({
      type: 'voice',
      conversationId,
      content,
      extraData: JSON.stringify({ duration }),
      clientMsgId,
    })

  sendVideo = (conversationId: Id, content: string, extra?: object | null, clientMsgId?: string) =>
    this.send({ type: 'video', conversationId, content, extraData: JSON.stringify(extra ?? {}), clientMsgId })

  markAsRead = (messageId: Id) => this.send({ type: 'read', messageId })

  sendReadReceipt(conversationId: Id) {
    const number = parseInt(String(conversationId), 10)
    const isTooLong = number > Number.MAX_SAFE_INTEGER
    return this.send({ type: 'read_receipt', conversationId: isTooLong ? conversationId : number })
  }

  sendAck = (messageId: Id) => this.send({ type: 'ack', messageId })

  protected receive(text: string) {
    const frame = parseFrame(text)
    // Only its length: the text may be somebody's message.
    if (!frame) return console.warn('[WebSocket] dropped an unreadable frame of length', text.length)
    if (frame.type === 'send_ack' || frame.type === 'error') this.queue.remove(textOf(frame.clientMsgId))
    try {
      bus.emit('websocket:message', frame)
    } catch (error) {
      return console.warn('[WebSocket] frame listener error', error)
    }
    callEach(this.messageHandlers, frame, '[WebSocket] message handler error')
    callEach(this.persistentMessageHandlers, frame, '[WebSocket] persistent message handler error')

    const messageId = idOf(toRecord(frame.message).messageId)
    if (frame.type === 'message' && messageId) this.sendAck(messageId)
  }
}

/** The app's one connection to the messaging server. */
export const websocket = new SocketClient()
