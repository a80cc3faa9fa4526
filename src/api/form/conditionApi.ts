import { shapeCondition, type ConditionRecord } from '@/domain/incident/condition'
import type { Id } from '@/domain/values'
import type { CallOptions } from '@/utils/request'
import { createFormApi } from './createFormApi'

export const conditionApi = createFormApi<ConditionRecord>('/form/condition')

/** @public */
export const {
  add: addCondition,
  update: updateCondition,
  get: getCondition,
  list: listCondition,
} = conditionApi

/** Null only when the car has no record: a refusal taken for that would end in a second one. */
export async function findCondition(carId: Id, options?: CallOptions) {
  const [record] = (await listCondition({ carId }, options)).rows
  return record ? shapeCondition(record) : null
}
