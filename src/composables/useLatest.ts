/**
 * For reads that may overlap: only the latest one is applied. A failed read changes nothing
 * (the request function has told the user), so `run` never rejects.
 */
export function useLatest() {
  let latest = 0
  return async function run<Reply>(read: Promise<Reply>, apply: (reply: Reply) => unknown) {
    const turn = ++latest
    const [outcome] = await Promise.allSettled([read])
    if (outcome.status === 'fulfilled' && turn === latest) apply(outcome.value)
  }
}
