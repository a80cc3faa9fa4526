import { getUp, listUp, pickUpFormApi } from '@/api/form/pickUpFormApi'
import { useReviewDetail } from '@/composables/form/useReviewDetail'
import { isStanding } from '@/domain/form/record'
import type { PickUpForm } from '@/domain/handover/types'
import { tr } from '@/locales'
import { buildRoute, type Query } from '@/platform/pages'
import type { CallOptions } from '@/utils/request'

async function findRecord({ id, order_id: orderId }: Query, options?: CallOptions) {
  if (id) return (await getUp(id, options)).data
  // Without its filter the list would answer with some other order's record.
  const { rows } = orderId?.trim() ? await listUp({ orderId }, options) : { rows: [] }
  return rows.find(isStanding) ?? rows[0]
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
