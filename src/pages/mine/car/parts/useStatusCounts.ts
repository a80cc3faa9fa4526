import { computed } from 'vue'
import { statistics } from '@/api/carApi'
import { useFigures } from '@/composables/useFigures'
import type { CarListQuery } from '@/domain/car/record'
import type { CarStatusCounts } from '@/domain/car/status'

/** How many cars hold each status under a filter. */
export function useStatusCounts(filter: () => CarListQuery) {
  const { figures, load } = useFigures(() => statistics(filter()))
  let asked = ''

  function loadCounts() {
    // The counts under another filter would pass for those under this one.
    const asking = JSON.stringify(filter())
    if (asking !== asked) figures.value = undefined
    asked = asking
    return load()
  }

  return {
    counts: computed((): CarStatusCounts | undefined => figures.value && (figures.value.rows[0] ?? {})),
    loadCounts,
  }
}
