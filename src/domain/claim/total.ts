import { sumOf } from '@/domain/values'

/** Amounts may be typed with decimals, and 1100.1 + 2200.2 must not come to 3300.2999999999997. */
export const totalOf: typeof sumOf = (rows, amountOf) => Number(sumOf(rows, amountOf).toFixed(6))
