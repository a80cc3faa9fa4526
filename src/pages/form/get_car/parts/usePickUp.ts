import { shallowRef, watch } from 'vue'
import { etcListTree } from '@/api/etcCardApi'
import { getOrderByDetail } from '@/api/order'
import { defineContext } from '@/composables/defineContext'
import { useBookedEquipment } from '@/composables/order/useBookedEquipment'
import { useLookup } from '@/composables/useLookup'
import type { DraftNotes } from '@/domain/handover/draftNotes'
import type { PickUpForm } from '@/domain/handover/types'
import type { RentalOrder } from '@/domain/order/record'
import { orIfRefused, type CallOptions } from '@/utils/request'
import { useEquipment } from './useEquipment'

function createPickUp(form: PickUpForm, notes: DraftNotes) {
  const equipment = useEquipment(form, notes)
  const orderDetail = shallowRef<RentalOrder | null>(null)
  const etcCards = useLookup(() => etcListTree({ garageId: orderDetail.value?.matchGarageId }), {
    enabled: false,
  })
  // They are those of the order's garage: until the order is there, nobody can say that there are none.
  etcCards.state = 'loading'
  // The office may give the order a car of another garage while its form lies open. The picker asks for those cards.
  watch(
    () => orderDetail.value?.matchGarageId,
    (_garage, before) => before !== undefined && Object.assign(etcCards, { rows: [], state: 'failed' }),
  )
  const { booked, fetchPreselectEquipments } = useBookedEquipment()

  /**
   * The car and the period come with the order, except for what `getKept` gives once it is there. Gives whether they were
   * shown.
   */
  async function fetchOrderDetail(
    getKept: () => Partial<PickUpForm>,
    options?: CallOptions,
    mayShow = () => true,
  ) {
    const read = getOrderByDetail(form.orderId ?? '', options)
    // A filed pick-up outlives its order.
    const { data: order } = await (form.id ? orIfRefused(read, { data: null }) : read)
    if (!order && !form.id) throw new Error('The order was not found')
    if (!mayShow()) return false
    orderDetail.value = order
    const kept = getKept()
    equipment.follow({
      carId: kept.carId || order?.carId || null,
      pickUpTime: kept.pickUpTime || order?.startTime || null,
      returnTime: kept.returnTime || order?.endTime || null,
    })
    return true
  }

  /** The form works without these. */
  const fetchLookups = () => Promise.all([etcCards.retry(), fetchPreselectEquipments(form.orderId)])

  return { form, notes, equipment, orderDetail, etcCards, booked, fetchOrderDetail, fetchLookups }
}

/** What the new and the edit page share with their sections. */
export const [providePickUp, usePickUp] = defineContext('pick-up', createPickUp)
