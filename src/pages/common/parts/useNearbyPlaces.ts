import { computed, reactive, ref, shallowRef } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { useLatest } from '@/composables/useLatest'
import type { Point } from '@/domain/geo/location'
import { getPoiSignature, isSamePoint, isUnderPin, placeUnderPin, type PlaceEntry } from '@/domain/geo/place'
import type { NearbyAnswer } from '@/utils/webMap'

const REST_MS = 220

/**
 * The list under the map, headed by the place under the pin, and the selection. `isPinPlaced` is false while the
 * pin stands where maps open, which is nobody's place.
 */
export function useNearbyPlaces(
  find: (center: Point) => Promise<NearbyAnswer> | undefined,
  onStatus: (status: string) => void,
  isPinPlaced: () => boolean,
) {
  const pin = shallowRef<PlaceEntry>()
  const others = shallowRef<PlaceEntry[]>([])
  const loading = ref(true)
  /** Without one, the place under the pin is the selection. */
  const chosen = shallowRef<PlaceEntry>()
  let pendingSignature = ''
  const latest = useLatest()
  const after = useDelay()

  function movePin(center: Point, address?: string) {
    if (isPinPlaced()) pin.value = placeUnderPin(center, address)
  }

  async function load(center: Point) {
    const isCurrent = latest.take()
    const answer = await find(center)
    if (!answer || !isCurrent()) return
    movePin(center, answer.address)
    others.value = answer.items
    chosen.value = answer.items.find((item) => getPoiSignature(item) === pendingSignature) ?? chosen.value
    pendingSignature = ''
    loading.value = false
    onStatus(answer.status)
  }

  /** The pin's row moves at once, so that a quick confirmation cannot hand back where the pin was before. */
  function followPin(center: Point) {
    if (!pin.value || !isSamePoint(pin.value, center)) movePin(center)
    const isCurrent = latest.take()
    after(REST_MS, () => isCurrent() && load(center))
  }

  function select(place: PlaceEntry) {
    chosen.value = isUnderPin(place) ? undefined : place
    pendingSignature = getPoiSignature(place)
  }

  return reactive({
    places: computed(() => (pin.value ? [pin.value, ...others.value] : others.value)),
    loading,
    selected: computed(() => chosen.value ?? pin.value),
    load,
    followPin,
    /** Drops the load that is waiting or under way. */
    cancel: latest.cancel,
    select,
  })
}
