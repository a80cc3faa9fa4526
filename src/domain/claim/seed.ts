import type { FormRecord } from '@/domain/form/record'
import { carAndOrderFromQuery } from '@/domain/form/seed'
import type { RouteQuery } from '@/domain/values'

/** The pick-up or return that a claim is made for. */
export const taskFromQuery = (query: RouteQuery) => ({
  ...carAndOrderFromQuery(query),
  ...(query.type && { type: query.type }),
})

/** Restores a draft that is not kept by car without its car: the form takes the route's car, or has none. */
export const withoutCar = <Form extends FormRecord>(draft: Form): Form => ({
  ...draft,
  carId: null,
  carNumber: null,
})
