import type { Schedule, ScheduleView } from '@/domain/reminder/schedule'
import type { Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { apiPath, http } from '@/utils/request'

export const listSchedule = (params: { viewType: ScheduleView }) =>
  http.page<Schedule>('/admin/schedule/list', { params })

export const getSchedule = (id: Id) => http.record<Schedule>(apiPath`/admin/schedule/${id}`)

export const createSchedule = (body: Schedule) => http.post('/admin/schedule', body)

export const updateSchedule = (body: Checked<Schedule>) => http.put('/admin/schedule', body)

export const updateScheduleStatus = (id: Id, body: { status: number }) =>
  http.put(apiPath`/admin/schedule/${id}/status`, body)

export const deleteSchedule = (id: Id) => http.delete(apiPath`/admin/schedule/${id}`)

export const getScheduleSummary = () => http.record<{ todayPendingCount?: number }>('/admin/schedule/summary')
