import { carAndOrderFromQuery } from '@/domain/form/seed'
import type { RouteQuery } from '@/domain/values'
import { tab } from '@/utils/tab'

/** What a receipt and a refund share: an edit keeps its status and ends as a new record does. */
export const financeBillSaving = {
  seed: (query: RouteQuery) => ({
    ...carAndOrderFromQuery(query),
    ...(query.car_number && { carNumber: query.car_number }),
  }),
  editStatus: (loadedStatus: number | null | undefined) => loadedStatus,
  onSaved: () => tab.navigateTo('/pages/form/success'),
}
