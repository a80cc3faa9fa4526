import { isBlank, isRecord, toText, type RouteQuery } from '@/domain/values'

export const carFromQuery = ({ car_id, car_number }: RouteQuery) =>
  car_id ? { carId: car_id, carNumber: car_number ?? '' } : {}

export const carAndOrderFromQuery = (query: RouteQuery) => ({
  ...carFromQuery(query),
  ...(query.order_id && { orderId: query.order_id }),
})

/** Many drafts are kept by car, and a car serves one order after another. */
export const namesAnotherOrder = (draft: unknown, { order_id }: RouteQuery): boolean =>
  !!order_id && isRecord(draft) && !isBlank(draft.orderId) && toText(draft.orderId) !== order_id
