import { computed, ref } from 'vue'
import { markAllAsRead } from '@/api/reminderApi'
import { useLatest } from '@/composables/useLatest'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { hasType, reminderTypes, type ReminderType } from '@/domain/reminder/reminder'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { onShow, usePage } from '@/platform/pages'
import { useReminderStore } from '@/store/modules/reminder'
import { attempt } from '@/utils/attempt'
import { can } from '@/utils/permission'

type Tab = ReminderType | 'all'

const REFUSAL_MS = 2000

export function useReminderList() {
  const page = usePage()
  const store = useReminderStore()
  const latest = useLatest()
  const leaveLater = useLeaveLater()
  const activeTab = ref<Tab>(reminderTypes.find((type) => type === page.query.tab) ?? 'all')
  const state = ref<'loading' | 'ready' | 'failed' | 'refused'>('loading')

  const remindersOf = (tab: Tab) => store.reminders.filter((row) => tab === 'all' || hasType(row, tab))
  const tabOf = (value: Tab, label: string) => ({ value, label, count: remindersOf(value).length })

  /**
   * Loads the reminders, then marks all as read if they did load and the page is on screen. Gives the
   * outcome, or undefined when a later load took over or the marking failed.
   */
  async function fetchAndMark() {
    const isCurrent = latest.take()
    let { outcome } = await store.fetchReminders()
    if (!isCurrent()) return undefined
    state.value = outcome === 'loaded' ? 'ready' : outcome
    if (outcome === 'loaded' && page.isVisible.value) {
      const marked = await attempt(markAllAsRead())
      if (!marked.ok) return undefined
      outcome = (await store.fetchReminders()).outcome
    }
    return isCurrent() ? outcome : undefined
  }

  async function loadReminders() {
    if ((await fetchAndMark()) === 'failed') showToast(tr('加载失败'))
  }

  async function refreshReminders() {
    const outcome = await withLoading(tr('刷新中...'), fetchAndMark)
    if (outcome === 'loaded') showToast(tr('刷新成功'), { icon: 'success' })
    else if (outcome) showToast(tr('刷新失败'))
  }

  if (can('message.urgent')) onShow(loadReminders)
  else {
    showToast(tr('无权限访问'), { duration: REFUSAL_MS })
    leaveLater(REFUSAL_MS)
  }

  return {
    activeTab,
    state,
    tabs: computed(() => [
      tabOf('all', tr('全部')),
      tabOf('urgent', tr('急单')),
      tabOf('relocation', tr('挪车')),
      tabOf('time_change', tr('时间变更')),
    ]),
    filteredReminders: computed(() => remindersOf(activeTab.value)),
    loadReminders,
    refreshReminders,
  }
}
