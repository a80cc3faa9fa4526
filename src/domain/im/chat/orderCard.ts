/*
 * Turns a rental order into the order card of a message, with the status as a key and "-" for a
 * missing place or car.
 */
import type { RentalOrder } from '@/domain/order/record'
import type { ImOrderCard } from '../message'
import { getOrderStatusKey } from './orderStatus'
import { textOf } from '../wire'

export function toOrderCard(order: RentalOrder): ImOrderCard {
  const fields: Record<string, unknown> = { ...order }
  // Takes the first truthy field, so null, 0 and an empty text fall through to the next name.
  const firstOf = (...names: string[]) => textOf(names.map((name) => fields[name]).find(Boolean))
  return {
    id: order.id,
    orderId: order.orderId || order.id,
    status: getOrderStatusKey(order.status),
    pickUp: firstOf('getStoreName', 'getAddress') || '-',
    pickUpTime: firstOf('startTime', 'getTime'),
    return: firstOf('returnStoreName', 'returnAddress') || '-',
    returnTime: firstOf('endTime', 'returnTime'),
    car: firstOf('carType', 'realCarName') || '-',
    orderNotes: firstOf('orderNotes', 'notes'),
    onSiteNotes: firstOf('onSiteNotes'),
  }
}
