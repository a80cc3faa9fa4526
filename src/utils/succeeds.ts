/*
 * Turns a call into a plain yes or no, after a toast for success or `tellFailure` for the rest.
 */
import { showToast } from '@/platform/feedback'
import { tr } from '@/locales'
import { attempt, tellFailure } from './attempt'

/** An `attempt` that says how it went. */
export async function succeeds(call: Promise<unknown>, successText: string): Promise<boolean> {
  const reply = await attempt(call)
  if (reply.ok) showToast(successText)
  else tellFailure(reply, tr('操作失败'))
  return reply.ok
}
