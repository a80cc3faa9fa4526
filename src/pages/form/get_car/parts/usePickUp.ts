import { reactive, shallowRef } from 'vue'
import { etcListTree } from '@/api/etcCardApi'
import { getOrderByDetail } from '@/api/order'
import { defineContext } from '@/composables/defineContext'
import { useBookedEquipment } from '@/composables/order/useBookedEquipment'
import { useLookup } from '@/composables/useLookup'
import { blankDraftNotes } from '@/domain/handover/draftNotes'
import type { PickUpForm } from '@/domain/handover/types'
import type { RentalOrder } from '@/domain/order/record'
import { attempt } from '@/utils/attempt'
import { useEquipment } from './useEquipment'

function createPickUp(form: PickUpForm, notes = reactive(blankDraftNotes())) {
  const equipment = useEquipment(form, notes)
  const orderDetail = shallowRef<RentalOrder | null>(null)
  const etcCards = useLookup(() => etcListTree({ garageId: orderDetail.value?.matchGarageId }), {
    enabled: false,
  })
  const { booked, fetchPreselectEquipments } = useBookedEquipment()

  /** Billing follows the order, but for a start picked by hand. A `returnTime` holds over the order's end. */
  async function fetchOrderDetail(returnTime?: string | null) {
    const { data: order } = await getOrderByDetail(form.orderId ?? '')
    if (!order) throw new Error('The order was not found')
    orderDetail.value = order
    equipment.follow({
      carId: order.carId ?? null,
      pickUpTime: (notes.isTimePicked ? form.pickUpTime : order.startTime) ?? null,
      returnTime: returnTime || order.endTime || null,
    })
  }

  /** The form works without these. */
  const fetchLookups = () => Promise.all([etcCards.retry(), attempt(fetchPreselectEquipments(form.orderId))])

  return { form, notes, equipment, orderDetail, etcCards, booked, fetchOrderDetail, fetchLookups }
}

/** What the new and the edit page share with their sections. */
export const [providePickUp, usePickUp] = defineContext('pick-up', createPickUp)
