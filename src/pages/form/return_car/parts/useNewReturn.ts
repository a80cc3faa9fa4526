import { upByOrderId } from '@/api/form/pickUpFormApi'
import { returnFormApi } from '@/api/form/returnFormApi'
import { getOrderByDetail } from '@/api/order'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { formatDate } from '@/domain/dates'
import { blankReturn, buildReturnBody, RETURN_PHOTO_FIELDS } from '@/domain/handover/returnCar'
import { newReturnChecks } from '@/domain/handover/returnChecks'
import type { ReturnForm } from '@/domain/handover/types'
import { normalizeFormImageFields } from '@/domain/imageUrlUtils'
import { onLoad, usePage } from '@/platform/pages'
import { getCurrentUserDisplayName, useUserStore } from '@/store'
import { provideReturn } from './useReturn'

const now = () => formatDate(new Date(), true)

/** The request function has told the user, and the form works without what is missing. */
const warn = (error: unknown) => console.warn('Loading the order and its records failed', error)

export function useNewReturn() {
  const orderId = usePage().query.order_id ?? ''
  const user = useUserStore()
  const fillName = (filled: ReturnForm) => (filled.nickName ||= getCurrentUserDisplayName(user))

  const { form } = useSaveForm<ReturnForm>({
    api: returnFormApi,
    blank: () => ({ ...blankReturn(now()), nickName: getCurrentUserDisplayName(user) }),
    seed: () => ({ orderId }),
    draft: {
      key: () => `return-${orderId}`,
      unpack: (saved) => ({ ...normalizeFormImageFields(saved, RETURN_PHOTO_FIELDS), returnTime: now() }),
      onRestored: fillName,
    },
    prepare: fillName,
    checks: newReturnChecks,
    payload: buildReturnBody,
    returnRoute: { type: 'switchTab', url: '/pages/order/index' },
  })
  const { orderDetail, upDetail, recycleMoney, ...records } = provideReturn(form)

  async function fetchOrderDetail() {
    const { data: order } = await getOrderByDetail(orderId)
    if (!order) throw new Error('The order was not found')
    orderDetail.value = order
    form.carId = order.carId ?? null
  }

  async function fetchUpDetail() {
    upDetail.value = (await upByOrderId(orderId)).data
  }

  async function load() {
    await fetchOrderDetail()
    await records.fetchEtcList()
    await Promise.all([records.fetchChange().catch(warn), fetchUpDetail().catch(warn)])
    records.countArrears()
  }

  function showRemark(onSiteNotes: string) {
    orderDetail.value &&= { ...orderDetail.value, onSiteNotes }
    fetchOrderDetail().catch(warn)
  }

  onLoad(() => void load().catch(warn))

  return { form, orderId, orderDetail, recycleMoney, showRemark }
}
