import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import { getAllReminders } from '@/api/reminderApi'
import { countNew, countUnread, keyOf, signaturesOf, type OrderReminder } from '@/domain/reminder/reminder'
import { isRecord, parseJson, toArray, type Id } from '@/domain/values'
import { storage } from '@/platform/storage'
import { attempt } from '@/utils/attempt'
import { holdsPermission } from '@/utils/permission'
import { orIfRefused, type CallOptions } from '@/utils/request'

const KNOWN_IDS_KEY = 'reminder_known_order_ids'
const POLL_PERIOD_MS = 15_000

export interface ReminderFetchResult extends ReturnType<typeof countNew> {
  /** Only a "loaded" result says what the server holds. */
  outcome: 'loaded' | 'failed' | 'refused'
  shouldPlaySound: boolean
  /** The keys of all rows, new or not. */
  newOrderIds: Id[]
  reminders: OrderReminder[]
}

const emptyResult = (outcome: ReminderFetchResult['outcome']): ReminderFetchResult => ({
  outcome,
  shouldPlaySound: false,
  newOrderIds: [],
  reminders: [],
  ...countNew([], []),
})

export const useReminderStore = defineStore('reminder', {
  state: () => ({
    reminders: [] as OrderReminder[],
    unreadCount: 0,
    knownOrderIds: [] as Id[],
    isFirstLoad: true,
    isPolling: false,
    pollingTimer: undefined as number | undefined,
    /** Whether there is a baseline; the fetch that makes one reports nothing as new. */
    initialized: false,
    /** The server refused the last answer, which leaves no reminders, as if there were none. */
    isRefused: false,
    lastReminderSignatures: [] as string[],
  }),

  actions: {
    SET_REMINDERS(reminders: OrderReminder[]) {
      this.reminders = markRaw(reminders)
      this.unreadCount = countUnread(reminders)
    },
    UPDATE_KNOWN_ORDER_IDS(ids: Id[]) {
      this.knownOrderIds = ids
      storage.set(KNOWN_IDS_KEY, JSON.stringify(ids))
    },

    loadKnownOrderIds() {
      this.knownOrderIds = toArray(parseJson(storage.getText(KNOWN_IDS_KEY)))
    },
    clearKnownOrderIds() {
      this.knownOrderIds = []
      storage.remove(KNOWN_IDS_KEY)
    },
    resetState() {
      this.stopPolling()
      this.$reset()
    },

    /** Never rejects. It needs the permission itself; an administrator's role is not enough. */
    async fetchReminders(options?: CallOptions): Promise<ReminderFetchResult> {
      if (!holdsPermission('sys:urgent:order')) {
        this.SET_REMINDERS([])
        this.initialized = false
        this.lastReminderSignatures = []
        return emptyResult('refused')
      }

      const reply = await attempt(orIfRefused(getAllReminders(options), null))
      if (!reply.ok) {
        console.warn('[reminder] fetch reminders failed:', reply.error)
        return emptyResult('failed')
      }

      const reminders: OrderReminder[] = toArray(reply.value?.data).filter(isRecord)
      const signatures = signaturesOf(reminders)
      const counts = countNew(signatures, this.initialized ? this.lastReminderSignatures : signatures)
      const newOrderIds = reminders.flatMap((row) => keyOf(row) ?? [])
      this.isFirstLoad = false
      this.UPDATE_KNOWN_ORDER_IDS(newOrderIds)
      this.SET_REMINDERS(reminders)
      this.lastReminderSignatures = signatures
      this.initialized = true
      this.isRefused = reply.value === null
      const outcome = this.isRefused ? 'refused' : 'loaded'
      return { outcome, shouldPlaySound: this.unreadCount > 0, newOrderIds, reminders, ...counts }
    },

    /** Unused by the app, like `stopPolling`: the shell polls with a timer of its own (`shell/reminderPoll`). */
    startPolling() {
      if (this.isPolling) return
      this.isPolling = true
      void this.fetchReminders()
      this.pollingTimer = window.setInterval(() => void this.fetchReminders(), POLL_PERIOD_MS)
    },
    stopPolling() {
      clearInterval(this.pollingTimer)
      this.pollingTimer = undefined
      this.isPolling = false
    },
  },
})
