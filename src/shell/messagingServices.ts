import { watch } from 'vue'
import { conversationOf, type PushPayload } from '@/domain/push/payload'
import { bus } from '@/platform/bus'
import { isAppVisible } from '@/platform/system'
import { useRootGetters, userHooks } from '@/store'
import { getToken } from '@/utils/auth'
import { errorText } from '@/utils/request'
import { syncBadgeFromStore } from './deviceServices'
import type { Messaging } from './messaging'
import { createReminderPoll } from './reminderPoll'
import { createSupportQueuePoll } from './supportQueuePoll'

const DISCONNECT_DELAY_MS = 30_000

/** The socket and the two polls. None starts in the background, whoever asks: the next show starts them. */
export function createMessagingServices(messaging: Messaging) {
  const { im, websocket } = messaging
  const reminders = createReminderPoll(messaging)
  const supportQueue = createSupportQueuePoll(messaging)
  let disconnectTimer: ReturnType<typeof setTimeout> | undefined
  let disconnectAt = Infinity

  async function handlePushReceive({ payload }: { payload: PushPayload | null }) {
    const conversationId = conversationOf(payload)
    if (!conversationId || !getToken()) return
    try {
      await im.ensureConversationExists({ conversationId })
      await im.refreshUnreadCount()
      bus.emit('im:conversation-list-refresh')
    } catch (error) {
      console.warn('[App] handlePushReceive sync conversation failed', {
        conversationId,
        error: errorText(error),
      })
    }
  }

  function disconnect() {
    try {
      im.disconnectWebSocket()
    } catch (error) {
      console.warn('[App] onHide disconnect websocket failed', error)
    }
  }

  function stopPolls() {
    reminders.stop()
    supportQueue.stop()
    clearTimeout(disconnectTimer)
  }

  /** Nothing may run on, or be counted, for a user who has gone: the next one is somebody else. */
  function endSession() {
    stopPolls()
    disconnect()
    im.resetState()
    messaging.reminder.resetState()
    messaging.supportQueue.resetQueue()
  }

  return {
    /** A phone that sleeps stops the timer too, and its socket may have died unheard. */
    endPause() {
      clearTimeout(disconnectTimer)
      if (Date.now() >= disconnectAt) disconnect()
      disconnectAt = Infinity
    },

    /** What holds for every launch, also one into the driver pages. */
    attach() {
      bus.on('push:receive', (push) => void handlePushReceive(push))
      userHooks.readyForMessaging.on(() => isAppVisible() && im.initWebSocket())
      userHooks.loggedOut.on((userId) => websocket.clearMessageQueue(userId))
      bus.on('session:ended', endSession)
    },

    relayEvents() {
      watch(() => useRootGetters().unreadCount, syncBadgeFromStore)
      bus.on('im:reconnected', () => getToken() && void im.refreshUnreadCount())
      bus.on('supportQueue:page-visibility', supportQueue.handlePageVisibility)
      bus.on('supportQueue:force-refresh', supportQueue.handleForceRefresh)
      bus.on('ws_send', (frame) => websocket.send(frame))
    },

    start({ reconnect = false } = {}) {
      if (isAppVisible() && useRootGetters().userId) {
        im.initWebSocket(reconnect && !websocket.isConnected ? { forceReconnect: true } : undefined)
        void im.refreshUnreadCount()
        void supportQueue.fetchCount({ enableSound: false })
      }
      void reminders.start()
      supportQueue.start()
    },

    /** The socket stays a little longer: a glance at another app should not cost a reconnect. */
    pause() {
      stopPolls()
      if (!getToken()) return
      disconnectAt = Date.now() + DISCONNECT_DELAY_MS
      disconnectTimer = setTimeout(disconnect, DISCONNECT_DELAY_MS)
    },
  }
}
