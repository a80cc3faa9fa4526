import { reactive, ref, shallowRef } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { useLatest } from '@/composables/useLatest'
import type { PlaceEntry } from '@/domain/geo/place'
import type { PlacesAnswer } from '@/utils/webMap'

const TYPING_PAUSE_MS = 350

/** The search box and its results. `find` gives nothing while there is no map to search on. */
export function usePlaceSearch(
  find: (keyword: string) => Promise<PlacesAnswer> | undefined,
  onStatus: (status: string) => void,
) {
  const keyword = ref('')
  const isActive = ref(false)
  const loading = ref(false)
  const results = shallowRef<PlaceEntry[]>([])
  const latest = useLatest()
  const after = useDelay()

  function reset(active: boolean) {
    latest.cancel()
    isActive.value = loading.value = active
    results.value = []
  }

  /** Leaves the search, with this text in the box. */
  function end(text = '') {
    reset(false)
    keyword.value = text
  }

  async function run() {
    const query = keyword.value.trim()
    if (!query) return end()
    reset(true)
    const isCurrent = latest.take()
    const answer = await find(query)
    if (!answer || !isCurrent()) return
    results.value = answer.items
    loading.value = false
    onStatus(answer.status)
  }

  function type(text: string) {
    if (!text.trim()) return end()
    keyword.value = text
    const isCurrent = latest.take()
    after(TYPING_PAUSE_MS, () => isCurrent() && run())
  }

  return reactive({ keyword, isActive, loading, results, type, run, end })
}
