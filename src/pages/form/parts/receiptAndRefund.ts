import { carAndOrderFromQuery } from '@/domain/form/seed'
import type { RouteQuery } from '@/domain/values'
import { tab } from '@/utils/tab'

/**
 * The options of `useSaveForm` that a receipt and a refund share. The route may give a plate without a car, and an
 * edit keeps its status and ends on the success page of a new record.
 */
export const receiptAndRefundOptions = {
  seed: (query: RouteQuery) => ({
    ...carAndOrderFromQuery(query),
    ...(query.car_number && { carNumber: query.car_number }),
  }),
  editStatus: (loadedStatus: number | null | undefined) => loadedStatus,
  onSaved: () => tab.navigateTo('/pages/form/success'),
}
