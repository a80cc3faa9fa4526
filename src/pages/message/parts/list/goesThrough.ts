import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'

/** Whether the call went through. Its failure is told, but not to whoever has signed in since. */
export async function goesThrough(call: Promise<unknown>, failureText: (error: unknown) => string) {
  const isSameSession = noteSession()
  const reply = await attempt(call)
  if (!reply.ok && isSameSession()) showToast(failureText(reply.error))
  return reply.ok
}
