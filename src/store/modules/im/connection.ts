import { until } from '@vueuse/core'
import { computed, ref } from 'vue'
import { getConversationList } from '@/api/im/conversations'
import { featureFlags } from '@/config'
import type { ImFrame } from '@/domain/im/frames'
import { bus } from '@/platform/bus'
import { useUserStore } from '@/store/modules/user'
import { attempt } from '@/utils/attempt'
import { quietly } from '@/utils/request'
import { websocket } from '@/utils/websocket'

const LONGEST_WAIT_MS = 8000

const isSocketIdle = () => !websocket.isConnected && !websocket.isConnecting

/**
 * Decides when the socket connects, and has its frames handed to `dispatch`. `showWaiting` runs once the user's send
 * queue is known, with or without a network.
 */
export function createConnection(dispatch: (frame: ImFrame) => void, showWaiting: () => void) {
  /** For screens. It may lag behind the socket, so decisions ask the socket itself. */
  const connected = ref(false)

  function SET_CONNECTED(isConnected: boolean) {
    connected.value = isConnected
  }

  bus.on('websocket:connected', () => SET_CONNECTED(true))
  bus.on('websocket:disconnected', ({ reason }) => {
    SET_CONNECTED(false)
    // The server may have refused a token that has run out, which any call renews.
    if (reason === 'error') void attempt(getConversationList({ pageNum: 1, pageSize: 1 }, quietly))
  })

  function initWebSocket(options?: { forceReconnect?: boolean } | null) {
    if (!featureFlags.isFeatureEnabled('im')) {
      if (!isSocketIdle()) websocket.disconnect()
      return SET_CONNECTED(false)
    }
    const forceReconnect = options?.forceReconnect === true
    if (!forceReconnect && connected.value && websocket.isConnected) return
    SET_CONNECTED(!forceReconnect && websocket.isConnected)

    const { userId } = useUserStore()
    if (!userId) return console.warn('[im] nobody is signed in')
    websocket.clearMessageHandlers()
    websocket.onMessage(dispatch)
    websocket.connect(userId, { forceReconnect })
    showWaiting()
  }

  const mayConnect = () => featureFlags.isFeatureEnabled('im') && Boolean(useUserStore().userId)

  /** Whether the socket is open now. If it is not, this connects at once, without waiting for the next retry. */
  function connectNow(): boolean {
    if (!mayConnect()) return false
    if (!websocket.isConnected) initWebSocket()
    if (isSocketIdle()) websocket.connect(useUserStore().userId, { forceReconnect: true })
    return websocket.isConnected
  }

  async function ensureConnected({ wait = true, longestWait = LONGEST_WAIT_MS } = {}): Promise<boolean> {
    if (!connectNow() && wait && mayConnect()) await until(connected).toBe(true, { timeout: longestWait })
    return websocket.isConnected
  }

  return {
    connected,
    isConnected: computed(() => connected.value),
    SET_CONNECTED,
    initWebSocket,
    disconnectWebSocket: () => websocket.disconnect(),
    connectNow,
    ensureConnected,
  }
}
