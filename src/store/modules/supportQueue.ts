import { defineStore } from 'pinia'
import { getSupportQueue } from '@/api/im/support'
import { featureFlags } from '@/config'
import {
  isQueueRefusal,
  maySeeSupportQueue,
  snapshotOf,
  toSupportQueueItem,
  type SupportQueueItem,
} from '@/domain/im/supportQueue'
import { isRecord } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import { errorText, isRefusal, type CallOptions } from '@/utils/request'
import { useUserStore } from './user'

/** Several places ask, and their answers may cross. */
let asked = 0
let answered = 0

/** The customers who wait for a member of staff to claim their conversation. */
export const useSupportQueueStore = defineStore('supportQueue', {
  state: () => ({
    items: [] as SupportQueueItem[],
    unreadCount: 0,
    /** False once the server has refused the queue: it is not asked again until a reset. */
    enabled: true,
    initialized: false,
    lastSnapshot: '',
  }),

  actions: {
    SET_ITEMS(items: SupportQueueItem[]) {
      this.items = items
      this.unreadCount = items.length
    },
    SET_ENABLED(enabled: boolean) {
      this.enabled = enabled
    },
    SET_INITIALIZED(initialized: boolean) {
      this.initialized = initialized
    },
    SET_LAST_SNAPSHOT(snapshot: string) {
      this.lastSnapshot = snapshot
    },
    RESET_STATE() {
      this.$reset()
    },

    resetQueue() {
      this.RESET_STATE()
    },

    /** True when the list is news: the first one, or a changed one that has not merely shrunk. */
    applyQueue(items: SupportQueueItem[]): boolean {
      const snapshot = snapshotOf(items)
      const isNews = !this.initialized || (snapshot !== this.lastSnapshot && items.length >= this.unreadCount)
      this.SET_ITEMS(items)
      this.SET_LAST_SNAPSHOT(snapshot)
      this.SET_INITIALIZED(true)
      return isNews && items.length > 0
    },

    /** Never rejects: a failure keeps what was known and comes back as `error`. */
    async fetchQueue({ limit = 0, enableSound = false } = {}, options?: CallOptions) {
      const result = (shouldPlaySound = false, error: unknown = null) => {
        const { items, unreadCount } = this
        return { shouldPlaySound, items, unreadCount, error }
      }
      const maySee = featureFlags.isFeatureEnabled('im') && maySeeSupportQueue(useUserStore())
      if (!maySee) this.RESET_STATE()
      if (!maySee || !this.enabled) return result()

      const turn = ++asked
      const reply = await attempt(getSupportQueue(limit || 20, options))
      // It would bring back whoever was claimed since.
      if (turn < answered) return result()
      if (reply.ok) {
        answered = turn
        const isNews = this.applyQueue(reply.value.rows.filter(isRecord).map(toSupportQueueItem))
        return result(isNews && enableSound)
      }

      if (isRefusal(reply.error)) this.RESET_STATE()
      else if (isQueueRefusal(errorText(reply.error))) {
        this.SET_ENABLED(false)
        this.applyQueue([])
      }
      return result(false, reply.error)
    },
  },
})
