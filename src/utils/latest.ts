import { onScopeDispose } from 'vue'
import { attempt } from './attempt'

/** For work that may overlap: only the latest counts, and none once the page or component has gone. */
export function useLatest() {
  let latest = 0
  let isGone = false
  onScopeDispose(() => (isGone = true), true)

  /** Supersedes all earlier work. Gives the test, to be asked after each wait, of whether this one still counts. */
  function take() {
    const turn = ++latest
    return () => turn === latest && !isGone
  }

  return {
    take,
    /** Supersedes all earlier work without starting any. */
    cancel: () => void latest++,
    /** The short form, for a single read. One that fails changes nothing, so this never rejects. */
    async run<Reply>(read: Promise<Reply>, apply: (reply: Reply) => unknown) {
      const isCurrent = take()
      const reply = await attempt(read)
      if (reply.ok && isCurrent()) apply(reply.value)
    },
  }
}
