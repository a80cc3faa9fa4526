import { http } from '@/utils/request'

export const getEnabledBillingItemList = () =>
  http.page<{ itemName: string }>('/device/billingItem/enabledList')
