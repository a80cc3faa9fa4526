import { createTurns } from '@/utils/turns'

/**
 * For reads that may overlap: only the latest one is applied. A failed read changes nothing
 * (the request function has told the user), so `run` never rejects.
 */
export function useLatest() {
  const turns = createTurns()
  return async function run<Reply>(read: Promise<Reply>, apply: (reply: Reply) => unknown) {
    const isCurrent = turns.take()
    const [outcome] = await Promise.allSettled([read])
    if (outcome.status === 'fulfilled' && isCurrent()) apply(outcome.value)
  }
}
