import { listUp } from '@/api/form/pickUpFormApi'
import { getReturn, returnFormApi } from '@/api/form/returnFormApi'
import { getOrderByDetail } from '@/api/order'
import { BACK_TO_ORDERS } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { blankReturn, buildReturnBody } from '@/domain/handover/returnCar'
import { editReturnChecks } from '@/domain/handover/returnChecks'
import type { ReturnForm } from '@/domain/handover/types'
import { usePage } from '@/platform/pages'
import { getCurrentUserDisplayName, useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { orIfRefused } from '@/utils/request'
import { provideReturn } from './useReturn'

export function useEditReturn() {
  const routeOrderId = usePage().query.order_id ?? ''
  const user = useUserStore()

  const { form, filed } = useSaveForm<ReturnForm>({
    api: returnFormApi,
    idKey: 'id',
    load: fetchDetail,
    editsOnly: true,
    blank: blankReturn,
    onLoaded(record) {
      record.nickName ||= getCurrentUserDisplayName(user)
      // Without their filter the lists would bring other customers' debts.
      const orderId = record.orderId || routeOrderId
      // Awaited, since a debt that is ticked takes its amount from them. The record can be edited without them.
      return attempt(fetchEarlierHandovers(orderId, fetchUpDetail(orderId)))
    },
    checks: editReturnChecks,
    payload: buildReturnBody,
    returnRoute: BACK_TO_ORDERS,
  })
  const { orderDetail, upDetail, fetchEarlierHandovers } = provideReturn(form, { filed })

  async function fetchDetail(id: string): Promise<ReturnForm | null> {
    const order = orIfRefused(getOrderByDetail(routeOrderId), { data: null })
    const [{ data }, record] = await Promise.all([order, getReturn(id)])
    orderDetail.value = data
    return record.data
  }

  const fetchUpDetail = async (orderId: string) => (await listUp({ orderId })).rows[0]

  return { orderDetail, upDetail }
}
