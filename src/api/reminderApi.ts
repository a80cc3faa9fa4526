import type { OrderReminder } from '@/domain/reminder/reminder'
import { http, type CallOptions } from '@/utils/request'

export const getAllReminders = (options?: CallOptions) =>
  http.get<OrderReminder[] | null>('/admin/reminder/list', options)

export const markAllAsRead = () => http.post('/admin/reminder/markAllAsRead')

export const markRelocationAsRead = (body: object) => http.post('/admin/reminder/relocation/markAsRead', body)

export const batchMarkRelocationAsRead = (body: object) =>
  http.post('/admin/reminder/relocation/batchMarkAsRead', body)
