import { tab } from '@/utils/tab'

/** How a receipt and a refund are saved: an edit keeps its status and ends as a new record does. */
export const financeBillSaving = {
  editStatus: (loadedStatus: number | null | undefined) => loadedStatus,
  onSaved: () => tab.navigateTo('/pages/form/success'),
}
