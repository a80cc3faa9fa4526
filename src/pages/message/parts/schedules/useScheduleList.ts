import { ref } from 'vue'
import { deleteSchedule, listSchedule, updateScheduleStatus } from '@/api/scheduleApi'
import { useBusy } from '@/composables/useBusy'
import { useLookup } from '@/composables/useLookup'
import { isDone, ScheduleStatus, scheduleViews, type Schedule } from '@/domain/reminder/schedule'
import type { Id } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import { showModal, showToast } from '@/platform/feedback'
import { buildRoute, onPullDownRefresh, onShow, usePage } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { isUnanswered } from '@/utils/request'
import { tab } from '@/utils/tab'

interface Change {
  title: string
  /** The question, with a place for the schedule's name. */
  question: string
  confirmColor?: string
  send: (id: Id) => Promise<unknown>
  successText: string
  failureText: string
}

export function useScheduleList() {
  const { query } = usePage()
  const activeTab = ref(scheduleViews.find((view) => view === query.tab) ?? 'today')
  const schedules = useLookup(() => listSchedule({ viewType: activeTab.value }), {
    enabled: false,
    onFailure(failure) {
      // They may be those of another tab.
      schedules.rows = []
      // The refusal of the list is on the page.
      if (!schedules.refused) tellFailure(failure, tr('加载日程失败'))
    },
  })
  schedules.state = 'loading'
  const { run: askOnce } = useBusy()

  async function confirmAndSend(schedule: Schedule, change: Change) {
    const { id } = schedule
    if (!id || !guard('message.schedule.edit')) return
    const { title, confirmColor } = change
    const content = fillIn(change.question, { name: schedule.title || tr('该日程') })
    if (!(await askOnce(() => showModal({ title, content, confirmColor })))) return
    const sent = await attempt(change.send(id))
    if (sent.ok) showToast(change.successText, { icon: 'success' })
    else tellFailure(sent, change.failureText)
    // What the server refuses to change may have been deleted elsewhere.
    if (sent.ok || !isUnanswered(sent.error)) await schedules.retry()
  }

  async function toggleStatus(schedule: Schedule) {
    const { status, ...texts } = isDone(schedule)
      ? {
          status: ScheduleStatus.open,
          title: tr('恢复日程'),
          question: tr('确认恢复“{name}”吗？'),
          successText: tr('恢复成功'),
        }
      : {
          status: ScheduleStatus.done,
          title: tr('完成日程'),
          question: tr('确认完成“{name}”吗？'),
          successText: tr('完成成功'),
        }
    const send = (id: Id) => updateScheduleStatus(id, { status })
    await confirmAndSend(schedule, { ...texts, send, failureText: tr('操作失败') })
  }

  const handleDelete = (schedule: Schedule) =>
    confirmAndSend(schedule, {
      title: tr('删除日程'),
      question: tr('确认删除“{name}”吗？'),
      confirmColor: 'var(--color-danger)',
      send: deleteSchedule,
      successText: tr('删除成功'),
      failureText: tr('删除失败'),
    })

  function openEditor(schedule?: Schedule) {
    if (guard('message.schedule.edit'))
      void tab.navigateTo(buildRoute('/pages/message/schedule-edit', { id: schedule?.id }))
  }

  onShow(schedules.retry)
  onPullDownRefresh(schedules.retry)

  return { activeTab, schedules, toggleStatus, handleDelete, openEditor }
}
