import { isStanding, type FormRecord } from '@/domain/form/record'
import { attempt } from '@/utils/attempt'

/**
 * The record that an order has already, and the server takes no second; only a reversed one makes room for another.
 * A lookup that fails or is refused finds none: the car must be handed over all the same.
 */
export async function findFiled<Form extends FormRecord>(lookup: Promise<{ data: Form | null }>) {
  const record = (await attempt(lookup)).value?.data
  return isStanding(record) && record.id ? record : null
}
