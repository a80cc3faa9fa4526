import { reactive, watch } from 'vue'
import { upByOrderId } from '@/api/form/pickUpFormApi'
import { returnFormApi } from '@/api/form/returnFormApi'
import { getOrderByDetail } from '@/api/order'
import { BACK_TO_ORDERS } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { normalizeFormImageFields } from '@/domain/files/imageUrlUtils'
import { blankDraftNotes, noteCar, noteNewTotal, packDraft, unpackDraft } from '@/domain/handover/draftNotes'
import {
  ARREARS_ITEM,
  blankReturn,
  buildReturnBody,
  changeFee,
  priceReturn,
  RETURN_PHOTO_FIELDS,
} from '@/domain/handover/returnCar'
import { newReturnChecks } from '@/domain/handover/returnChecks'
import type { ReturnForm } from '@/domain/handover/types'
import { tr } from '@/locales'
import { showModal } from '@/platform/feedback'
import { buildRoute, onLoad, usePage } from '@/platform/pages'
import { getCurrentUserDisplayName, useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { confirmHere } from '@/utils/confirmHere'
import { quietly } from '@/utils/request'
import { tab } from '@/utils/tab'
import { findFiled } from '../../handover/parts/findFiled'
import { useSeenTotal } from '../../handover/parts/useSeenTotal'
import { provideReturn } from './useReturn'

export function useNewReturn() {
  const orderId = usePage().query.order_id ?? ''
  const user = useUserStore()
  const notes = reactive(blankDraftNotes())
  const hasSeenTotal = useSeenTotal(notes)
  const leaveLater = useLeaveLater()
  const fillName = (filled: ReturnForm) => (filled.nickName ||= getCurrentUserDisplayName(user))

  const { form, isSubmitted, whenDraftIsChecked } = useSaveForm<ReturnForm>({
    api: returnFormApi,
    blank: () => ({ ...blankReturn(), nickName: getCurrentUserDisplayName(user) }),
    seed: () => ({ orderId }),
    draft: {
      key: () => `return-${orderId}`,
      pack: (drafted) => packDraft(drafted, notes),
      unpack: (saved) => normalizeFormImageFields(unpackDraft(saved, notes), RETURN_PHOTO_FIELDS),
      onRestored: fillName,
    },
    prepare: fillName,
    checks: newReturnChecks,
    // In this order: debts may arrive behind the question.
    confirm: async (filled) => (await acceptUnknownDebts()) && hasSeenTotal(filled),
    payload: buildReturnBody,
    clockField: 'returnTime',
    returnRoute: BACK_TO_ORDERS,
  })
  const { orderDetail, recycleMoney, fetchEarlierHandovers } = provideReturn(form, { notes })

  // The fee can be ticked before the debts have arrived, and a draft brings them as they once stood.
  watch(recycleMoney, (projectMoney) => {
    if (projectMoney === null) return
    const { totalMoney } = form
    form.returnDetails = changeFee(form.returnDetails, ARREARS_ITEM, { projectMoney })
    noteNewTotal(notes, totalMoney, priceReturn(form).totalMoney)
  })

  async function fetchOrderDetail() {
    const { data: order } = await getOrderByDetail(orderId)
    if (!order) throw new Error('The order was not found')
    orderDetail.value = order
    noteCar(notes, form.carId, order)
    form.carId = order.carId ?? null
    return order
  }

  const fetchUpDetail = async () => (await upByOrderId(orderId)).data

  const { state: debtsState, load } = useRecordLoad(fetchOrderDetail, () =>
    fetchEarlierHandovers(orderId, fetchUpDetail()),
  )

  /** The car must be taken back on a bad connection too, but not in the belief that nothing is owed. */
  function acceptUnknownDebts() {
    if (debtsState.value === 'ready') return true
    return showModal({
      title: tr('注意'),
      content: tr('订单或之前的交接记录未加载，可能有欠款未显示。'),
      confirmText: tr('仍然提交'),
    })
  }

  function showRemark(onSiteNotes: string) {
    orderDetail.value &&= { ...orderDetail.value, onSiteNotes }
    void attempt(fetchOrderDetail())
  }

  /** Before anything is photographed for nothing. Whoever has filed it from here himself learns of it with his draft. */
  async function offerFiledReturn() {
    const record = await findFiled(returnFormApi.getBy(orderId, undefined, quietly))
    await whenDraftIsChecked()
    if (!record || isSubmitted.value) return
    const question = { title: tr('注意'), content: tr('此订单已有还车记录'), confirmText: tr('查看详情') }
    const detailPage = buildRoute('/pages/form/return_car/detail', { id: record.id })
    leaveLater(0, async () => (await confirmHere(question)) && tab.navigateTo(detailPage))
  }

  onLoad(load)
  onLoad(offerFiledReturn)

  return { form, orderId, orderDetail, recycleMoney, debtsState, load, showRemark }
}
