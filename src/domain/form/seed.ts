/*
 * Turns a page's query into a form's starting fields, leaving out a car or order without an id.
 */
import type { RouteQuery } from '@/domain/values'

export const carFromQuery = ({ car_id, car_number }: RouteQuery) =>
  car_id ? { carId: car_id, carNumber: car_number ?? '' } : {}

export const carAndOrderFromQuery = (query: RouteQuery) => ({
  ...carFromQuery(query),
  ...(query.order_id && { orderId: query.order_id }),
})
