import { showToast } from '@/platform/feedback'
import { attempt } from './attempt'

/** An `attempt` that says so when the server took the action. */
export async function succeeds(call: Promise<unknown>, successText: string): Promise<boolean> {
  const { ok } = await attempt(call)
  if (ok) showToast(successText)
  return ok
}
