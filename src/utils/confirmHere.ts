import { showModal, type ModalOptions } from '@/platform/feedback'
import { getTopPage } from '@/platform/pages'

/**
 * For a question about "this" order or conversation. A tapped notification may open another beneath the question,
 * which then seems to be about that one: such a yes counts as no.
 */
export async function confirmHere(question: ModalOptions) {
  const page = getTopPage()
  return (await showModal(question)) && page === getTopPage()
}
