import { toRecord, toText } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { noteSession } from './auth'
import { NETWORK_ERROR } from './request'

interface Failure {
  ok: false
  value?: undefined
  error: unknown
  /** Whether the sign-in in whose name the call went still stands. */
  isSameSession: () => boolean
}

export type Outcome<Value> = { ok: true; value: Value } | Failure

/**
 * Waits for a call and gives its outcome instead of rejecting. The request function has already told the
 * user why a call failed, so most callers only have to stop.
 */
export async function attempt<Value>(call: Promise<Value>): Promise<Outcome<Value>> {
  const isSameSession = noteSession()
  try {
    return { ok: true, value: await call }
  } catch (error) {
    // A call that fails rejects with a record or a text; an `Error` may be a fault of ours.
    if (error instanceof Error) console.warn('[call] failed', error)
    return { ok: false, error, isSameSession }
  }
}

/**
 * Says that a call has failed, unless the user has been told why: the request function tells all but the refusal of a
 * read. `over` puts the page's own text in place of the talk of the network, or of any reason. Nobody who has signed in
 * since hears of it.
 */
export function tellFailure({ error, isSameSession }: Failure, text: string, over?: 'network' | 'all') {
  if (!isSameSession()) return
  const { msg, isUntold } = toRecord(error)
  const isOfNetwork = typeof error === 'string' || error === NETWORK_ERROR
  const isTold = isOfNetwork ? !over : Boolean(msg) && !isUntold
  if (!isTold || over === 'all') showToast(isUntold ? toText(msg) : text)
}
