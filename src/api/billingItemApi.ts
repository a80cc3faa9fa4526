import { request } from '@/utils/request'

export const getEnabledBillingItemList = () =>
  request<{ itemName: string }[] | null>({ url: '/device/billingItem/enabledList' })
