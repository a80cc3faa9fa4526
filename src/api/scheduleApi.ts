import type { Schedule, ScheduleView } from '@/domain/reminder/schedule'
import type { Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { apiPath, http, requestPage, requestRecord } from '@/utils/request'

export const listSchedule = (params: { viewType: ScheduleView }) =>
  requestPage<Schedule>({ url: '/admin/schedule/list', params })

export const getSchedule = (id: Id) => requestRecord<Schedule>({ url: apiPath`/admin/schedule/${id}` })

export const createSchedule = (body: Schedule) => http.post('/admin/schedule', body)

export const updateSchedule = (body: Checked<Schedule>) => http.put('/admin/schedule', body)

export const updateScheduleStatus = (id: Id, body: { status: number }) =>
  http.put(apiPath`/admin/schedule/${id}/status`, body)

export const deleteSchedule = (id: Id) => http.delete(apiPath`/admin/schedule/${id}`)

export const getScheduleSummary = () =>
  requestRecord<{ todayPendingCount?: number }>({ url: '/admin/schedule/summary' })
