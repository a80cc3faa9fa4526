import { showToast } from '@/platform/feedback'

/** Tells whether the server took the action, and says so; the request function tells of a failure. */
export const succeeds = (call: Promise<unknown>, successText: string): Promise<boolean> =>
  call.then(
    () => {
      showToast(successText)
      return true
    },
    () => false,
  )
