import { computed, shallowReactive, shallowRef } from 'vue'
import { getAccidentBy } from '@/api/form/accidentApi'
import { getCommissionBy } from '@/api/form/commissionApi'
import { getFineBy } from '@/api/form/fineApi'
import { getReimbursementBy } from '@/api/form/reimbursementApi'
import { getOrderDetail } from '@/api/order'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { CommissionForm } from '@/domain/claim/commission'
import type { ReimbursementForm } from '@/domain/claim/reimbursement'
import type { AccidentForm } from '@/domain/incident/accident'
import type { FineForm } from '@/domain/incident/fine'
import type { RentalOrder } from '@/domain/order/record'
import { buildRoute, onLoad, onShow, usePage } from '@/platform/pages'
import { orIfRefused } from '@/utils/request'

/** Null when the order has none; missing while that is not known. */
export interface LinkedRecords {
  commission?: CommissionForm | null
  reimbursement?: ReimbursementForm | null
  accident?: AccidentForm | null
  fine?: FineForm | null
}

/** A past order and what staff have filed against it. */
export function useHistoryDetail() {
  const { query } = usePage()
  const { id, order_id: orderId, order_type: orderType } = query
  const detail = shallowRef<RentalOrder | null>(null)
  const records = shallowReactive<LinkedRecords>({})
  const order = useRecordLoad(
    () => getOrderDetail(id),
    ({ data }) => (detail.value = data),
  )

  /** Looked up on every show, so that a record filed from here is there on return. */
  function follow<Kind extends keyof LinkedRecords>(
    kind: Kind,
    lookUp: () => Promise<{ data: LinkedRecords[Kind] }>,
  ) {
    // A refused lookup finds none: a rare duplicate is better than a form that its filler can never open.
    const lookup = useRecordLoad(
      () => orIfRefused(lookUp(), { data: null }),
      ({ data }) => (records[kind] = data),
    )
    onShow(() => {
      // Where there was none, one may have been filed since.
      records[kind] ??= undefined
      if (orderId) void lookup.load()
    })
    return lookup
  }

  const loads = [
    order,
    follow('commission', () => getCommissionBy(orderId, orderType)),
    follow('reimbursement', () => getReimbursementBy(orderId, orderType)),
    follow('accident', () => getAccidentBy(orderId)),
    follow('fine', () => getFineBy(orderId)),
  ]
  const failedLoads = computed(() => loads.filter(({ state }) => state.value === 'failed'))
  const retry = () => failedLoads.value.forEach(({ load }) => void load())

  onLoad(() => {
    void order.load()
    const url = buildRoute('/pages/order/history/detail', { id, order_id: orderId, order_type: orderType })
    rememberReturnRoute({ type: 'redirectTo', url })
  })

  return { detail, orderType, records, failedLoads, retry }
}
