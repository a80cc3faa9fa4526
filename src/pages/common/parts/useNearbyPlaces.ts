import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import type { Point } from '@/domain/geo/location'
import { getPoiSignature, isSamePoint, isUnderPin, placeUnderPin, type PlaceEntry } from '@/domain/geo/place'
import { useLatest } from '@/utils/latest'
import type { NearbyAnswer } from '@/utils/webMap'

const REST_MS = 220

/** The list under the map, headed by the place under the pin, and the selection. */
export function useNearbyPlaces(
  find: (center: Point) => Promise<NearbyAnswer> | undefined,
  onStatus: (status: string) => void,
) {
  const places = shallowRef<PlaceEntry[]>([])
  const loading = ref(true)
  const selected = shallowRef<PlaceEntry>()
  let pendingSignature = ''
  let timer: ReturnType<typeof setTimeout> | undefined
  const latest = useLatest()

  function show(pin: PlaceEntry, others: PlaceEntry[]) {
    places.value = [pin, ...others]
    if (!selected.value || isUnderPin(selected.value)) selected.value = pin
  }

  /** Drops the load that is waiting or under way. */
  function cancel() {
    clearTimeout(timer)
    latest.cancel()
  }

  async function load(center: Point) {
    const isCurrent = latest.take()
    const answer = await find(center)
    if (!answer || !isCurrent()) return
    show(placeUnderPin(center, answer.address), answer.items)
    selected.value = answer.items.find((item) => getPoiSignature(item) === pendingSignature) ?? selected.value
    pendingSignature = ''
    loading.value = false
    onStatus(answer.status)
  }

  /** The pin's row moves at once, so that a quick confirmation cannot hand back where the pin was before. */
  function followPin(center: Point) {
    const [pin, ...others] = places.value
    if (pin && !isSamePoint(pin, center)) show(placeUnderPin(center), others)
    cancel()
    timer = setTimeout(() => load(center), REST_MS)
  }

  function select(place: PlaceEntry) {
    selected.value = place
    pendingSignature = getPoiSignature(place)
  }

  onScopeDispose(cancel)

  return reactive({ places, loading, selected, load, followPin, cancel, select })
}
