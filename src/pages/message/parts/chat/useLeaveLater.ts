import { useDelay } from '@/composables/useDelay'
import { onShow, usePage } from '@/platform/pages'
import { tab } from '@/utils/tab'

/** Closes this page after a toast has been read, and never one that has opened above it meanwhile. */
export function useLeaveLater() {
  const { isVisible } = usePage()
  const after = useDelay()
  let isDue = false

  function leaveIfDue() {
    if (!isDue || !isVisible.value) return
    isDue = false
    void tab.navigateBack()
  }
  onShow(leaveIfDue)

  return (milliseconds: number) =>
    after(milliseconds, () => {
      isDue = true
      leaveIfDue()
    })
}
