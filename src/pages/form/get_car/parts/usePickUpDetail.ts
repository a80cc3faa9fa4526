import { getUp, listUp, pickUpFormApi } from '@/api/form/pickUpFormApi'
import { useReviewDetail } from '@/composables/form/useReviewDetail'
import type { PickUpForm } from '@/domain/handover/types'
import { tr } from '@/locales'
import { buildRoute, type Query } from '@/platform/pages'
import type { CallOptions } from '@/utils/request'

async function findRecord({ id, order_id: orderId }: Query, options?: CallOptions) {
  if (id) return (await getUp(id, options)).data
  // Without its filter the list would answer with some other order's record.
  return orderId?.trim() ? (await listUp({ orderId }, options)).rows[0] : null
}

/** A filed pick-up, by its id or by its order's number. */
export const usePickUpDetail = (onLoaded: (record: PickUpForm) => void) =>
  useReviewDetail({
    kind: 'getCar',
    api: pickUpFormApi,
    load: findRecord,
    onLoaded,
    editUrl: ({ id, orderId }) =>
      buildRoute('/pages/form/get_car/update', { get_car_id: id, order_id: orderId }),
    decidingText: () => tr('审核中'),
  })
