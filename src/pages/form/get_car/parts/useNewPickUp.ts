import { until } from '@vueuse/core'
import { reactive, ref } from 'vue'
import { pickUpFormApi, upByOrderId } from '@/api/form/pickUpFormApi'
import { BACK_TO_ORDERS } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { onSeenAgain } from '@/composables/onSeenAgain'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { Check } from '@/domain/checks'
import { normalizeFormImageFields } from '@/domain/files/imageUrlUtils'
import { blankDraftNotes, noteCar, packDraft, unpackDraft } from '@/domain/handover/draftNotes'
import { blankPickUp, buildPickUpBody, PICK_UP_PHOTO_FIELDS, reopenPickUp } from '@/domain/handover/pickUp'
import { newPickUpChecks } from '@/domain/handover/pickUpChecks'
import type { PickUpForm } from '@/domain/handover/types'
import { isRecord, toText } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { buildRoute, onLoad, onShow, usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { quietly, type CallOptions } from '@/utils/request'
import { tab } from '@/utils/tab'
import { findFiled } from '../../handover/parts/findFiled'
import { useSeenTotal } from '../../handover/parts/useSeenTotal'
import { providePickUp } from './usePickUp'
import { pickUpDraftKey } from './useUnfiledDraft'

const normalizeCachedParams = (saved: PickUpForm) =>
  reopenPickUp(normalizeFormImageFields(saved, PICK_UP_PHOTO_FIELDS))

/** The rental period comes with the order, or with a draft; without it every daily add-on would be free. */
const hasRentalPeriod: Check<PickUpForm> = {
  fails: (form) => !form.returnTime,
  text: () => tr('订单未加载，无法计算费用。'),
  anchor: 'order',
}

export function useNewPickUp() {
  const orderId = usePage().query.order_id ?? ''
  const user = useUserStore()
  const leaveLater = useLeaveLater()
  const notes = reactive(blankDraftNotes())
  /** Nothing may be sent while the order might have a record already. */
  const isLookingUp = ref(true)

  const { form, isSubmitted } = useSaveForm<PickUpForm>({
    api: pickUpFormApi,
    blank: () => ({ ...blankPickUp(), nickName: user.nick }),
    seed: () => ({ orderId }),
    draft: {
      key: () => pickUpDraftKey(orderId),
      pack: (drafted) => packDraft(drafted, notes),
      unpack: (saved) => normalizeCachedParams(unpackDraft(saved, notes)),
      isOfferedToRecord: true,
      untyped: () => (notes.isTimePicked ? {} : { pickUpTime: null, returnTime: null }),
    },
    checks: (): Check<PickUpForm>[] =>
      orderDetail.value ? newPickUpChecks : [hasRentalPeriod, ...newPickUpChecks],
    confirm: useSeenTotal(notes),
    payload: buildPickUpBody,
    clockField: 'realPickUpTime',
    returnRoute: BACK_TO_ORDERS,
    onFailed: repeatRefusalOfLines,
  })
  const { equipment, orderDetail, fetchOrderDetail, fetchLookups } = providePickUp(form, notes)

  function repeatRefusalOfLines(error: unknown): void {
    const msg = isRecord(error) ? toText(error.msg) : ''
    if (msg.includes(tr('明细总'))) showToast(msg, { mask: true })
  }

  /** What the record lacks of the draft is offered to it on the next page. */
  async function redirectToExistingPickUp() {
    const record = await findFiled(upByOrderId(orderId))
    if (!record) return false
    isSubmitted.value = true
    const editPage = buildRoute('/pages/form/get_car/update', { get_car_id: record.id, order_id: orderId })
    // A redirect replaces whatever page is on top, which by now may be another.
    leaveLater(0, () => tab.redirectTo(editPage))
    return true
  }

  async function readOrder(options?: CallOptions, mayShow?: () => boolean) {
    const draftedCar = form.carId
    const getKept = () => (notes.isTimePicked ? { pickUpTime: form.pickUpTime } : {})
    const isShown = await fetchOrderDetail(getKept, options, mayShow)
    if (isShown && orderDetail.value) noteCar(notes, draftedCar, orderDetail.value)
    return isShown
  }

  async function fetchOrder() {
    if (await redirectToExistingPickUp()) return null
    isLookingUp.value = false
    await readOrder()
    return orderDetail.value
  }

  const { state: orderState, load } = useRecordLoad(fetchOrder, fetchLookups)

  onLoad(load)
  onShow(async () => {
    // New prices must not make the draft differ from a record that it was filed as.
    await until(isLookingUp).toBe(false)
    await equipment.fetchCarEquipmentList()
  })

  // While the form lay open, the office may have given the order another car or another end.
  onSeenAgain(async (mayShow) => {
    // What has been sent stands as it was.
    if (isSubmitted.value) return true
    return orderState.value === 'ready' && !!(await attempt(readOrder(quietly, mayShow))).value
  })

  return { form, isSubmitted, orderId, orderDetail, orderState, load, isLookingUp }
}
