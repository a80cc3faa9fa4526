import { computed, reactive } from 'vue'
import { getAccidentBy } from '@/api/form/accidentApi'
import { listChange } from '@/api/form/changeFormApi'
import { getCommissionBy } from '@/api/form/commissionApi'
import { getFineBy } from '@/api/form/fineApi'
import { upByOrderId } from '@/api/form/pickUpFormApi'
import { getReimbursementBy } from '@/api/form/reimbursementApi'
import { getOrderDetail } from '@/api/order'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { buildRoute, onLoad, onShow, usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { orIfRefused, quietly } from '@/utils/request'

export type HistoryDetail = ReturnType<typeof useHistoryDetail>

/** Without an answer the user picks the car himself, which is better than a long wait. */
const briefly = { ...quietly, timeout: 5000 }

/** The cars that the customer may have had; none when it was the order's present one all along. */
async function findCars(orderId?: string) {
  const changes = await attempt(orIfRefused(listChange({ orderId }, briefly), undefined))
  const changed = changes.value?.rows.flatMap(({ carId, changeCarId }) => [carId, changeCarId])
  // One that the office has filed does not name the car that was given back.
  if (changed?.every(Boolean)) return changed
  const pickUp = await attempt(upByOrderId(orderId, undefined, briefly))
  // Whoever may not read changes goes by the pick-up alone. Without an answer it may have been any car.
  return [pickUp.value?.data?.carId, ...(changed ?? (changes.ok ? [] : [undefined]))]
}

/** A past order and what staff have filed against it. */
export function useHistoryDetail() {
  const { id, order_id: orderId, order_type: orderType } = usePage().query
  const order = reactive(useRecordLoad(async () => (await getOrderDetail(id)).data))

  /** Looked up on every show, so that a record filed from here is there on return. */
  function follow<Form extends object>(lookUp: () => Promise<{ data: Form | null }>) {
    // A refused lookup finds none: a rare duplicate is better than a form that its filler can never open.
    const lookup = useRecordLoad(async () => (await orIfRefused(lookUp(), { data: null })).data)
    onShow(() => void (orderId && lookup.load()))
    return reactive(lookup)
  }

  const records = {
    commission: follow(() => getCommissionBy(orderId, orderType)),
    reimbursement: follow(() => getReimbursementBy(orderId, orderType)),
    accident: follow(() => getAccidentBy(orderId)),
    fine: follow(() => getFineBy(orderId)),
  }
  const cars = follow(async () => ({ data: await findCars(orderId) }))
  const loads = [order, ...Object.values(records)]
  const failedLoads = computed(() => loads.filter(({ state }) => state === 'failed'))
  const retry = () => failedLoads.value.forEach(({ load }) => void load())

  onLoad(() => {
    void order.load()
    const url = buildRoute('/pages/order/history/detail', { id, order_id: orderId, order_type: orderType })
    rememberReturnRoute({ type: 'redirectTo', url })
  })

  return { order, orderType, records, cars, failedLoads, retry }
}
