import { setTimeout } from 'node:timers/promises'
import { randomFrom } from '../../src/testing/random.ts'

/** With a seed the office is slow, as one behind a bad connection; without one it answers at once. */
const seed = Number(process.env.SANDBOX_DELAY_SEED)
const random = randomFrom(seed)

export const isSlow = seed > 0

/** Short for most, and 300 to 1500 ms for every sixth. */
export const pause = () => setTimeout(random() < 1 / 6 ? 300 + 1200 * random() : 40 * random())

/** Runs what a socket does after a pause each, in the order given. */
export function delayInTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return (act: () => void) => {
    if (isSlow) last = Promise.all([last, pause()]).then(act)
    else act()
  }
}
