import type { Check } from '@/domain/checks'
import { clockMs, parseDate } from '@/domain/dates'
import { toNumber, toText, type Id } from '@/domain/values'
import { tr } from '@/locales'

export const ScheduleStatus = { open: 0, done: 1 } as const

export const scheduleViews = ['today', 'upcoming', 'completed'] as const
export type ScheduleView = (typeof scheduleViews)[number]

export interface Schedule {
  id: Id | null
  title?: string | null
  content?: string | null
  startTime?: string | null
  endTime?: string | null
  remindMinutes?: number | string | null
  priority?: number | string | null
  status?: number | string | null
  completeTime?: string | null
}

export const priorityChoices = () =>
  [tr('普通'), tr('重要'), tr('紧急')].map((label, value) => ({ label, value }))

export const isDone = (schedule: Schedule) => Number(schedule.status) === ScheduleStatus.done

/** A start that cannot be read counts as past. */
export const isOverdue = (schedule: Schedule, now: Date) =>
  Number(schedule.status) === ScheduleStatus.open && !(parseDate(schedule.startTime) >= now)

/** The date and the "HH:mm" of a date-time text; nothing for one without a blank. */
function splitDateTime(text?: string | null) {
  const [, date, clock] = /^(.*?) (.{0,5})/.exec(toText(text)) ?? []
  return date === undefined || clock === undefined ? undefined : { date, clock }
}

export function formatDateTime(text?: string | null): string {
  const parts = splitDateTime(text)
  return parts ? `${parts.date} ${parts.clock}` : text || tr('时间待定')
}

/** The end shows only its time of day, even when it falls on another date. */
export function formatTimeRange({ startTime, endTime }: Schedule): string {
  const start = formatDateTime(startTime)
  return endTime ? `${start} - ${splitDateTime(endTime)?.clock ?? endTime}` : start
}

export interface ScheduleForm {
  title: string
  content: string
  startDate: string
  startClock: string
  hasEndTime: boolean
  endDate: string
  endClock: string
  remindMinutes: number
  priority: number
}

const NO_REMINDER = -1

/** `now` is a date-time text; it stands in for a time that the schedule lacks. */
export function toScheduleForm(schedule: Omit<Schedule, 'id'>, now: string): ScheduleForm {
  const pickerValues = (text?: string | null) =>
    splitDateTime(text) ?? splitDateTime(now) ?? { date: '', clock: '' }
  const [start, end] = [pickerValues(schedule.startTime), pickerValues(schedule.endTime)]
  return {
    title: toText(schedule.title),
    content: toText(schedule.content),
    startDate: start.date,
    startClock: start.clock,
    hasEndTime: Boolean(schedule.endTime),
    endDate: end.date,
    endClock: end.clock,
    remindMinutes: toNumber(schedule.remindMinutes ?? NO_REMINDER),
    priority: toNumber(schedule.priority),
  }
}

const startOf = (form: ScheduleForm) => `${form.startDate} ${form.startClock}:00`
const endOf = (form: ScheduleForm) => `${form.endDate} ${form.endClock}:00`

export const scheduleChecks: Check<ScheduleForm>[] = [
  { fails: (form) => !form.title.trim(), text: () => tr('请输入日程标题'), anchor: 'title' },
  {
    fails: (form) => form.hasEndTime && clockMs(endOf(form)) < clockMs(startOf(form)),
    text: () => tr('结束时间不能早于开始时间'),
    anchor: 'endTime',
  },
]

export const toScheduleBody = (id: Id | null, form: ScheduleForm): Schedule => ({
  id,
  title: form.title.trim(),
  content: form.content.trim(),
  startTime: startOf(form),
  endTime: form.hasEndTime ? endOf(form) : null,
  remindMinutes: form.remindMinutes,
  priority: form.priority,
})
