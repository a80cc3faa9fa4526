import type { FormRecord } from '@/domain/form/record'
import { carAndOrderFromQuery } from '@/domain/form/seed'
import type { RouteQuery } from '@/domain/values'

/** The pick-up or return that a claim is made for. */
export const taskFromQuery = (query: RouteQuery) => ({
  ...carAndOrderFromQuery(query),
  ...(query.type && { type: query.type }),
})

/** For a draft that is not kept by car: the page's own car, even none, holds over the draft's. */
export const withoutCar = <Form extends FormRecord>(draft: Form): Form => ({
  ...draft,
  carId: null,
  carNumber: null,
})
