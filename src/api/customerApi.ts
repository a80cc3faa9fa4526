import { request } from '@/utils/request'

export const listCustomer = (params?: object) => request({ url: '/system/customer/list', params })
