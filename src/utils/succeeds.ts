import { toast } from './common'

/** Tells whether the server took the action, and says so; the request function tells of a failure. */
export const succeeds = (call: Promise<unknown>, successText: string): Promise<boolean> =>
  call.then(
    () => {
      toast(successText)
      return true
    },
    () => false,
  )
