import { parseFrame } from '@/domain/im/frames'
import { isBlank, parseJson, toArray, type MaybeId } from '@/domain/values'
import { storage } from '@/platform/storage'

const BASE_KEY = 'im_ws_message_queue_v1'
const MAX_QUEUE_SIZE = 100

const keyOf = (userId: MaybeId) => (isBlank(userId) ? BASE_KEY : `${BASE_KEY}_${userId}`)

const clientIdOf = (text: string) => parseFrame(text)?.clientMsgId

function load(key: string): string[] {
  const stored = storage.get(key)
  return toArray(typeof stored === 'string' ? parseJson(stored) : stored)
    .filter((text): text is string => typeof text === 'string' && text !== '')
    .slice(-MAX_QUEUE_SIZE)
}

/** The frames that wait for the socket, as JSON texts. They are stored for each user and survive a restart. */
export function createSendQueue() {
  let key = BASE_KEY
  let texts = load(key)

  function keep(next: string[]) {
    texts = next
    storage.set(key, texts)
  }

  return {
    switchUser(userId: MaybeId) {
      if (keyOf(userId) === key) return
      key = keyOf(userId)
      texts = load(key)
    },

    /** False when the queue is full: what waits already is older, and stays. */
    add(text: string): boolean {
      const clientMsgId = clientIdOf(text)
      if (clientMsgId && texts.some((queued) => clientIdOf(queued) === clientMsgId)) return true
      if (texts.length >= MAX_QUEUE_SIZE) {
        console.warn('[WebSocket] message queue full, drop message')
        return false
      }
      keep([...texts, text])
      return true
    },

    /** Hands over the texts, oldest first. False when one was refused: it and the later ones stay. */
    flush(send: (text: string) => boolean): boolean {
      if (texts.length === 0) return true
      const refusedAt = texts.findIndex((text) => !send(text))
      keep(refusedAt < 0 ? [] : texts.slice(refusedAt))
      return refusedAt < 0
    },

    clear(userId: MaybeId) {
      if (keyOf(userId) === key) return keep([])
      texts = []
      storage.remove(keyOf(userId))
    },
  }
}
