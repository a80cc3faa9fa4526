import { isBlank } from '@/domain/values'

/** Nothing for a missing amount; 0 is an amount. */
export const yen = (amount?: number | string | null) => (isBlank(amount) ? undefined : `${amount} JPY`)
