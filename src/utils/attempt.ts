export type Outcome<Value> = { ok: true; value: Value } | { ok: false; value?: undefined; error: unknown }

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
