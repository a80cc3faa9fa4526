import { shallowRef } from 'vue'
import { statistics } from '@/api/carApi'
import { useLatest } from '@/composables/useLatest'
import type { CarListQuery } from '@/domain/car/record'
import type { CarStatusCounts } from '@/domain/car/status'
import { attempt } from '@/utils/attempt'

/** How many cars hold each status under a filter. A failed load leaves the counts as they were. */
export function useStatusCounts(filter: () => CarListQuery) {
  const counts = shallowRef<CarStatusCounts>()
  const latest = useLatest()

  /** Resolves whether the counts are now those of this load. */
  async function loadCounts() {
    const isCurrent = latest.take()
    const reply = await attempt(statistics(filter()))
    if (!reply.ok || !isCurrent()) return false
    counts.value = reply.value.rows[0] ?? {}
    return true
  }

  return { counts, loadCounts }
}
