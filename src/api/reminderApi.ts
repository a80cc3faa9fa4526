import type { OrderReminder } from '@/domain/reminder/reminder'
import { http } from '@/utils/request'

export const getAllReminders = () => http.get<OrderReminder[] | null>('/admin/reminder/list')

export const markAllAsRead = () => http.post('/admin/reminder/markAllAsRead')

export const markRelocationAsRead = (body: object) => http.post('/admin/reminder/relocation/markAsRead', body)

export const batchMarkRelocationAsRead = (body: object) =>
  http.post('/admin/reminder/relocation/batchMarkAsRead', body)
