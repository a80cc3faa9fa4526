import { onShow, usePage } from '@/platform/pages'
import { leavePage } from '@/utils/tab'
import { useDelay } from './useDelay'

/** Leaves this page after a toast has been read, and never one that has opened above it meanwhile. */
export function useLeaveLater() {
  const { isVisible } = usePage()
  const after = useDelay()
  let due: (() => unknown) | undefined

  function leaveIfDue() {
    if (!isVisible.value) return
    const leave = due
    due = undefined
    void leave?.()
  }

  onShow(leaveIfDue)

  return function leaveLater(milliseconds: number, leave: () => unknown = leavePage) {
    after(milliseconds, () => {
      due = leave
      leaveIfDue()
    })
  }
}
