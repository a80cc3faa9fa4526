import { requestPage } from '@/utils/request'

export const getEnabledBillingItemList = () =>
  requestPage<{ itemName: string }>({ url: '/device/billingItem/enabledList' })
