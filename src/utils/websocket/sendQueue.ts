import { parseFrame, type ImFrame } from '@/domain/im/frames'
import { isSameId, textOf } from '@/domain/im/wire'
import { isBlank, parseJson, toArray, type MaybeId } from '@/domain/values'
import { storage } from '@/platform/storage'

const BASE_KEY = 'im_ws_message_queue_v1'
const MAX_QUEUE_SIZE = 100

const keyOf = (userId: MaybeId) => (isBlank(userId) ? BASE_KEY : `${BASE_KEY}_${userId}`)

const clientIdOf = ({ clientMsgId }: ImFrame) => textOf(clientMsgId)

function load(key: string): ImFrame[] {
  const stored = storage.get(key)
  return toArray(typeof stored === 'string' ? parseJson(stored) : stored)
    .flatMap((text) => (typeof text === 'string' && parseFrame(text)) || [])
    .filter(clientIdOf)
    .slice(-MAX_QUEUE_SIZE)
}

/**
 * The messages that the server has not answered yet, oldest first. They are stored for each user as JSON texts,
 * and survive a lost socket and a restart.
 */
export function createSendQueue() {
  let key = BASE_KEY
  let frames = load(key)
  /** The client ids that went out on the present socket, where their answer may still come. */
  const underWay = new Set<string>()

  /** Another tab of the browser may have stored messages of its own since, which stay. */
  function keep(change: (frames: ImFrame[]) => ImFrame[]) {
    frames = change(frames)
    storage.set(
      key,
      change(load(key)).map((frame) => JSON.stringify(frame)),
    )
  }

  const holds = (clientMsgId: string) => frames.some((frame) => clientIdOf(frame) === clientMsgId)

  return {
    switchUser(userId: MaybeId) {
      if (keyOf(userId) === key) return
      key = keyOf(userId)
      frames = load(key)
      underWay.clear()
    },

    /** False when the queue is full: what waits already is older, and stays. */
    add(frame: ImFrame): boolean {
      if (holds(clientIdOf(frame))) return true
      if (frames.length >= MAX_QUEUE_SIZE) {
        console.warn('[WebSocket] message queue full, drop message')
        return false
      }
      const queued = { ...frame, queuedAt: Date.now() }
      keep((kept) => [...kept, queued])
      return true
    },

    remove(clientMsgId: string) {
      underWay.delete(clientMsgId)
      if (holds(clientMsgId)) keep((kept) => kept.filter((frame) => clientIdOf(frame) !== clientMsgId))
    },

    /** What has not gone out on the present socket, of one conversation or of all. */
    waiting: (conversationId?: unknown) =>
      frames.filter(
        (frame) =>
          !underWay.has(clientIdOf(frame)) &&
          (conversationId === undefined || isSameId(frame.conversationId, conversationId)),
      ),

    isWaiting: (clientMsgId: string) => holds(clientMsgId) && !underWay.has(clientMsgId),

    noteSent: (frame: ImFrame) => void underWay.add(clientIdOf(frame)),
    noteLoss: () => underWay.clear(),

    /** False for a message of which nothing more will be heard. */
    isPending: (clientMsgId: string) => underWay.has(clientMsgId) || holds(clientMsgId),

    clear(userId: MaybeId) {
      if (keyOf(userId) === key) return keep(() => [])
      frames = []
      storage.remove(keyOf(userId))
    },
  }
}
