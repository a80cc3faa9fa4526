import type { RentalOrder } from '@/domain/order/record'
import type { PickUpForm } from './types'

export type OrderTimes = Pick<RentalOrder, 'startTime' | 'endTime'>

/** The times shown for a filed pick-up. Its order may have been moved since, or may be out of reach. */
export function getPickUpTimes(record: PickUpForm, order: OrderTimes | null) {
  const hasLatestOrderReturnTime = !!record.returnTime && record.returnTime !== order?.endTime
  return {
    booked: order?.startTime || record.pickUpTime || '-',
    actual: record.realPickUpTime || record.pickUpTime || '-',
    billingReturn: record.returnTime || order?.endTime || '-',
    /** Empty while the order ends when billing does. */
    latestReturn: (hasLatestOrderReturnTime && order?.endTime) || '',
  }
}
