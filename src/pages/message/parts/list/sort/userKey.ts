import { useUserStore } from '@/store'

/** The storage key of a preference that each user of the phone has for themselves. */
export const userKey = (prefix: string) => `${prefix}${useUserStore().userId || 'guest'}`
