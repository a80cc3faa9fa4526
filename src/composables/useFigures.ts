import { shallowRef } from 'vue'
import { attempt } from '@/utils/attempt'
import { useLatest } from './useLatest'

/** Figures from a read, for `VyFigure`: there are none until they arrive, and a failed read leaves those there are. */
export function useFigures<Figures>(read: () => Promise<Figures>) {
  const figures = shallowRef<Figures>()
  const latest = useLatest()

  /** Resolves whether the figures are now those of this read. */
  async function load() {
    const isCurrent = latest.take()
    const reply = await attempt(read())
    if (!isCurrent()) return false
    if (reply.ok) figures.value = reply.value
    return reply.ok
  }

  return { figures, load }
}
