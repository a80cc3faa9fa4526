import { reactive, watch } from 'vue'
import { createSchedule, getSchedule, updateSchedule } from '@/api/scheduleApi'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { scheduleChecks, toScheduleBody, toScheduleForm, type Schedule } from '@/domain/reminder/schedule'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { nowText } from '@/utils/clock'
import { guard } from '@/utils/permission'
import { orIfRefused } from '@/utils/request'

const LEAVE_DELAY_MS = 300

export function useScheduleEditor() {
  const page = usePage()
  const { id, title, content } = page.query
  const openedAt = nowText()
  const form = reactive(toScheduleForm({ title: title?.trim(), content: content?.trim() }, openedAt))
  const findFailure = useFirstFailure()
  const { busy: saving, run } = useBusy()
  const leaveLater = useLeaveLater()
  let isSaved = false
  let opened: Schedule | undefined

  const read = async () => (id ? (await orIfRefused(getSchedule(id), null))?.data : null)
  const contentOf = (schedule: Schedule) =>
    toScheduleBody(schedule.id ?? id ?? null, toScheduleForm(schedule, openedAt))

  const { state, load } = useRecordLoad(read, (schedule) => {
    opened = contentOf(schedule)
    Object.assign(form, toScheduleForm(schedule, openedAt))
  })
  watch(state, (now) => now === 'empty' && showToast(tr('加载失败')))

  // While there is no end time it follows the start, so that adding one begins from there.
  function setStartDate(date: string) {
    form.startDate = date
    if (!form.hasEndTime) form.endDate = date
  }

  function setStartClock(clock: string) {
    form.startClock = clock
    if (!form.hasEndTime) form.endClock = clock
  }

  function toggleEndTime() {
    form.hasEndTime = !form.hasEndTime
    if (!form.hasEndTime) Object.assign(form, { endDate: form.startDate, endClock: form.startClock })
  }

  async function save() {
    if (isSaved || !guard('message.schedule.edit')) return
    // An edit that has not loaded would overwrite the schedule with the defaults.
    if (state.value !== 'ready') return showToast(tr('加载失败'))
    const failure = findFailure(scheduleChecks, () => form)
    if (failure) return showToast(failure.text)

    const mine = toScheduleBody(opened?.id ?? null, form)
    const readContent = () => read().then((schedule) => schedule && contentOf(schedule))
    const saved = await attempt(
      opened ? checkEdit(readContent, { opened, mine }, updateSchedule) : createSchedule(mine),
    )
    if (!saved.ok) return tellFailure(saved, tr('保存失败'))
    isSaved = true
    showToast(id ? tr('更新成功') : tr('创建成功'), { icon: 'success' })
    leaveLater(LEAVE_DELAY_MS)
  }

  page.setTitle(id ? tr('编辑日程') : tr('新增日程'))
  if (id) void load()
  else state.value = 'ready'

  return {
    form,
    state,
    load,
    saving,
    setStartDate,
    setStartClock,
    toggleEndTime,
    handleSubmit: () => run(save),
  }
}
