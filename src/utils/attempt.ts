import { showToast } from '@/platform/feedback'

interface Failure {
  ok: false
  value?: undefined
  error: unknown
}

export type Outcome<Value> = { ok: true; value: Value } | Failure

/**
 * Waits for a call and gives its outcome instead of rejecting. The request function has already told the
 * user why a call failed, so most callers only have to stop.
 */
export async function attempt<Value>(call: Promise<Value>): Promise<Outcome<Value>> {
  try {
    return { ok: true, value: await call }
  } catch (error) {
    // A failed call rejects with a text or the server's answer; an `Error` may be a fault of ours.
    if (error instanceof Error) console.warn('[call] failed', error)
    return { ok: false, error }
  }
}

/** Says that a call has failed, unless the request function has just given the server's reason for it. */
export function tellFailure({ error }: Failure, text: string) {
  if (error instanceof Error) showToast(text)
}
