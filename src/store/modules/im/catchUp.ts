import { HOUR_MS } from '@/domain/dates'
import { missingFrom, refreshRule } from '@/domain/im/history'
import type { ImMessage } from '@/domain/im/message'
import { isOutdated, queuedMessage } from '@/domain/im/queued'
import { idOf, isSameId, textOf } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store/modules/user'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { pause } from '@/utils/pause'
import { websocket } from '@/utils/websocket'
import { readBack } from './history'
import type { Seams } from './seams'
import type { ImState } from './state'
import type { Unsent } from './unsent'

const LONGEST_PAUSE_MS = 8000
/** How far the phone's clock may be ahead of the server's. */
const CLOCK_MARGIN_MS = HOUR_MS

/** One with a local path is still being uploaded, of which the server knows nothing. */
const isSending = ({ status, localPath }: ImMessage) => status === 'sending' && !localPath

/** After each interruption, compares the chat on screen and what is still being sent with the server. */
export function createCatchUp(state: ImState, seams: Seams, unsent: Unsent) {
  /** New with each connection: a reply from before it knows nothing of what came since. */
  let runs = new Map<string, Promise<boolean>>()

  const isOnScreen = (conversationId: Id) => isSameId(state.currentConversationId.value, conversationId)

  /** Puts what was written but not sent on screen, so that nobody writes it again after a restart. */
  function showWaiting() {
    for (const entry of unsent.takeUp()) state.ADD_MESSAGE(entry)
    const source = { avatar: useUserStore().avatar, now: Date.now() }
    for (const frame of websocket.queue.waiting()) {
      const conversationId = idOf(frame.conversationId)
      if (conversationId !== null)
        state.ADD_MESSAGE({ conversationId, message: queuedMessage(frame, source) })
    }
  }

  /** Elsewhere than on screen only known messages change: a new one still has to arrive, and to be counted. */
  function takeRows(conversationId: Id, rows: ImMessage[]) {
    state.updateMessages(conversationId, refreshRule(rows))
    if (!isOnScreen(conversationId)) return
    const held = state.getConversationMessages(conversationId)
    const missed = missingFrom(held, rows)
    if (missed.length > 0) state.SET_MESSAGES({ conversationId, messages: [...held, ...missed] })
    // The chat is only opening, and these are no news.
    if (!seams.hasFirstPage(conversationId)) return
    for (const message of missed)
      if (!message.isRecalled) bus.emit('im:newMessage', { conversationId, message })
  }

  /** What the server has is settled, and the rest goes out again in time. `rows` is null when it would not tell. */
  function settleQueue(conversationId: Id, rows: ImMessage[] | null) {
    const settled = rows ?? websocket.queue.waiting(conversationId)
    for (const { clientMsgId } of settled) websocket.queue.remove(textOf(clientMsgId))
    const late = websocket.queue.waiting(conversationId).filter((frame) => isOutdated(frame, Date.now()))
    for (const { clientMsgId } of late) websocket.queue.remove(textOf(clientMsgId))
    if (late.length > 0) showToast(tr('有消息超过一天未能发出，请在聊天中重新发送'), { duration: 3000 })
    websocket.sendWaiting(conversationId)
    const isLost = ({ clientMsgId }: ImMessage) => !websocket.queue.isPending(clientMsgId)
    unsent.fail(conversationId, (message) => isSending(message) && isLost(message))
  }

  async function compare(conversationId: Id, isCurrent: () => boolean) {
    const noteRead = seams.noteRead(conversationId)
    const rows = await readBack(conversationId, (oldest, read) => {
      if (!isCurrent()) return true
      const sought = missingFrom(read, state.getConversationMessages(conversationId).filter(isSending))
      const isOlder = ({ sendTimeMs }: ImMessage) =>
        (oldest.sendTimeMs ?? 0) < (sendTimeMs ?? 0) - CLOCK_MARGIN_MS
      return sought.every(isOlder) && seams.isClosedBy(conversationId, oldest)
    })
    if (!isCurrent()) return false
    if (rows) takeRows(conversationId, rows)
    settleQueue(conversationId, rows)
    if (!rows || !isOnScreen(conversationId)) return false
    noteRead(rows)
    return true
  }

  /** Asks until the server answers, for as long as the connection lasts. */
  async function run(conversationId: Id) {
    const [own, isSameSession] = [runs, noteSession()]
    const isCurrent = () => own === runs && isSameSession()
    for (let tries = 0; isCurrent(); tries++) {
      const compared = await attempt(compare(conversationId, isCurrent))
      if (compared.ok) return compared.value
      if (!websocket.isConnected) return false
      await pause(Math.min(1000 * 2 ** tries, LONGEST_PAUSE_MS))
    }
    return false
  }

  /** True when the chat is on screen and now shows all that the server has. Whoever asks during a run shares it. */
  function catchUp(conversationId: Id): Promise<boolean> {
    const [own, key] = [runs, String(conversationId)]
    const running = own.get(key) ?? run(conversationId).finally(() => own.delete(key))
    own.set(key, running)
    return running
  }

  function handleConnected() {
    runs = new Map()
    seams.noteInterruption()
    showWaiting()
    const current = state.currentConversationId.value
    const concerned = [...state.messageMap].flatMap(([id, messages]) => (messages.some(isSending) ? id : []))
    // Also where a history page has settled all: what still waits there would hold back the next message.
    for (const frame of websocket.queue.waiting()) concerned.push(textOf(frame.conversationId))
    if (current !== null && seams.isLoaded(current)) concerned.push(String(current))
    for (const id of new Set(concerned)) void catchUp(id)
    if (websocket.socketCount > 1) bus.emit('im:reconnected')
  }

  bus.on('websocket:connected', handleConnected)
  bus.on('websocket:disconnected', seams.noteInterruption)

  return { catchUp, showWaiting, mayLackMessages: seams.mayLackMessages }
}
