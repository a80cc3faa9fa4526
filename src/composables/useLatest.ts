import { useIsOpen } from '@/composables/useIsOpen'
import { attempt } from '@/utils/attempt'

/** For work that may overlap: only the piece begun last counts, and none once its page or component has closed. */
export function useLatest() {
  let latest = 0
  const isOpen = useIsOpen()

  /** Begins a piece of work and makes all earlier ones stale. After each `await`, ask the returned function whether to go on. */
  function take() {
    const turn = ++latest
    return () => turn === latest && isOpen()
  }

  return {
    take,
    /** Makes all earlier work stale without beginning any. */
    cancel: () => void latest++,
    /** The short form, for a single read. One that fails changes nothing, so this never rejects. */
    async run<Reply>(read: Promise<Reply>, apply: (reply: Reply) => unknown) {
      const isCurrent = take()
      const reply = await attempt(read)
      if (reply.ok && isCurrent()) apply(reply.value)
    },
  }
}
