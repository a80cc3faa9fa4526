import { computed } from 'vue'
import { getScheduleSummary } from '@/api/scheduleApi'
import { useFigures } from '@/composables/useFigures'
import { countUnread, hasType, reminderTypes } from '@/domain/reminder/reminder'
import { toNumber } from '@/domain/values'
import { useReminderStore } from '@/store/modules/reminder'
import { can } from '@/utils/permission'
import { useReloads } from './useReloads'

export function useWorkbenchCounts() {
  const store = useReminderStore()
  const { figures: schedules, load: loadSchedules } = useFigures(() => getScheduleSummary())

  async function refreshReminderSummary() {
    if (can('message.urgent')) await store.fetchReminders()
  }

  useReloads(() => Promise.all([can('message.schedule.view') && loadSchedules(), refreshReminderSummary()]))

  return {
    todayScheduleCount: computed(() => schedules.value && toNumber(schedules.value.data?.todayPendingCount)),
    unreadReminderCount: computed(() =>
      store.initialized && !store.isRefused
        ? countUnread(store.reminders.filter((row) => reminderTypes.some((type) => hasType(row, type))))
        : undefined,
    ),
  }
}
