/*
 * Takes the text of one socket frame, parses it and hands it to the handler registered for its
 * type. Handlers signal a refusal by throwing, and one catch turns that, broken JSON or an
 * unexpected failure into an "error" frame for the same device. Nothing is thrown back to the
 * caller from a handler.
 */
import { Refusal } from '../core/reply.ts'
import { timeText } from '../core/time.ts'
import { acceptMessage, acknowledge, SENT_TYPES } from './delivery.ts'
import type { Device, Frame } from './devices.ts'
import { readConversation, readMessage } from './reading.ts'
import { endShare, startShare, updateShare } from './shareRooms.ts'

/** When a handler calls `refuse`, the device gets an "error" frame. */
type FrameHandler = (device: Device, frame: Frame) => void

const handleSend: FrameHandler = (device, frame) => {
  // The frame itself serves as the draft. A frame repeated with the same clientMsgId is
  // acknowledged again, so a client that missed the first answer still gets one.
  const { id, conversationId, clientMsgId, sendTimeMs } = acceptMessage(device.tenant, device.userId, frame)
  const sendTime = timeText(sendTimeMs)
  device.send({ type: 'send_ack', conversationId, clientMsgId, messageId: id, sendTime, sendTimeMs })
}

/** One line a type of frame. */
const frameHandlers = new Map<string, FrameHandler>([
  ...SENT_TYPES.map((type) => [type, handleSend] as const),
  ['heartbeat', () => {}],
  ['ack', (device, { messageId }) => acknowledge(device, messageId)],
  ['read', ({ tenant, userId }, { messageId }) => readMessage(tenant, userId, messageId)],
  [
    'read_receipt',
    ({ tenant, userId }, { conversationId }) => readConversation(tenant, userId, conversationId),
  ],
  ['location_share_start', startShare],
  ['location_share_update', updateShare],
  ['location_share_end', endShare],
])

export function handleFrame(device: Device, text: string) {
  // Declared outside the try so that the catch can echo conversationId and clientMsgId, by which
  // the client finds the message that failed. It stays undefined when the text is not JSON.
  let frame: Frame | undefined
  try {
    frame = JSON.parse(text) as Frame
    const handle = frameHandlers.get(frame.type)
    if (handle) handle(device, frame)
    else device.send({ type: 'error', msg: '不支持的消息类型' })
  } catch (error) {
    // Refusals are ordinary answers and are not logged; other errors from a parsed frame are,
    // because the device is told only that the format is wrong.
    if (frame && !(error instanceof Refusal)) console.error('[sandbox] frame', frame.type, error)
    const msg = error instanceof Refusal ? error.message : '消息格式不正确'
    device.send({
      type: 'error',
      conversationId: frame?.conversationId,
      clientMsgId: frame?.clientMsgId,
      msg,
    })
  }
}
