import { http } from '@/utils/request'

export const listCustomer = (params?: object) => http.get('/system/customer/list', { params })
