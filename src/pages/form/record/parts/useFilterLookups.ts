import { getCarNumberTree, getUserTree } from '@/api/order'
import { storeTree } from '@/api/storeApi'
import { useLookup } from '@/composables/useLookup'

/** The cars, stores and people that a filter sheet offers. */
export const useFilterLookups = () => ({
  cars: useLookup(getCarNumberTree),
  stores: useLookup(storeTree),
  users: useLookup(getUserTree),
})
