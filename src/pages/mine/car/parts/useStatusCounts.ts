import { computed } from 'vue'
import { statistics } from '@/api/carApi'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { CarListQuery } from '@/domain/car/record'
import type { CarStatusCounts } from '@/domain/car/status'

/** How many cars hold each status under a filter. */
export function useStatusCounts(filter: () => CarListQuery) {
  const { record: figures, state, load } = useRecordLoad(() => statistics(filter()))
  let asked = ''

  /** Resolves whether they have arrived. */
  async function loadCounts() {
    // The counts under another filter would pass for those under this one.
    const asking = JSON.stringify(filter())
    if (asking !== asked) figures.value = undefined
    asked = asking
    await load()
    return state.value === 'ready'
  }

  return {
    counts: computed((): CarStatusCounts | undefined => figures.value && (figures.value.rows[0] ?? {})),
    loadCounts,
  }
}
