import type { PayDetail } from '@/domain/handover/types'
import type { Amount } from '@/domain/values'

export const pay = (payType: number, amount: Amount = ''): PayDetail => ({
  label: '',
  payType,
  amount,
  currency: 'JPY',
})

/** A seeded generator, so that a failing case can be run again. */
export function dice(seed: number) {
  const roll = (sides: number) => (seed = (seed * 48271) % 2147483647) % sides
  const oneOf = <Value>(...values: Value[]) => values[roll(values.length)] as Value
  return { roll, oneOf }
}
