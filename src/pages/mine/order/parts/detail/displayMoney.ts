import { toText } from '@/domain/values'

/** "23100 JPY"; a missing amount reads as 0. */
export const displayMoney = (amount: unknown) => `${toText(amount).trim() || '0'} JPY`
