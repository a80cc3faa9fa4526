import { computed, ref } from 'vue'
import { getScheduleSummary } from '@/api/scheduleApi'
import { useLatest } from '@/composables/useLatest'
import { countUnread, hasType, reminderTypes } from '@/domain/reminder/reminder'
import { toNumber } from '@/domain/values'
import { useReminderStore } from '@/store/modules/reminder'
import { attempt } from '@/utils/attempt'
import { can } from '@/utils/permission'
import { useReloads } from './useReloads'

export function useWorkbenchCounts() {
  const store = useReminderStore()
  const latest = useLatest()
  const todayScheduleCount = ref(0)

  async function loadTodayScheduleCount() {
    const isCurrent = latest.take()
    const summary = can('message.schedule.view') ? await attempt(getScheduleSummary()) : undefined
    if (isCurrent()) todayScheduleCount.value = toNumber(summary?.value?.data?.todayPendingCount)
  }

  async function refreshReminderSummary() {
    if (can('message.urgent')) await store.fetchReminders()
  }

  useReloads(() => Promise.all([loadTodayScheduleCount(), refreshReminderSummary()]))

  return {
    todayScheduleCount,
    unreadReminderCount: computed(() =>
      countUnread(store.reminders.filter((row) => reminderTypes.some((type) => hasType(row, type)))),
    ),
  }
}
