import { computed, ref } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { useLatest } from '@/composables/useLatest'
import { useWebMap } from '@/composables/useWebMap'
import { toPoint, type Point } from '@/domain/geo/location'
import {
  DEFAULT_CENTER,
  formatPlacesStatusError,
  hasCoordinates,
  isSamePoint,
  PLACES_ERROR_PREFIX,
  type PlaceEntry,
} from '@/domain/geo/place'
import { showToast } from '@/platform/feedback'
import { getBestLocation } from '@/platform/location'
import { attempt } from '@/utils/attempt'
import { useLeaveWith } from '@/utils/tab'
import type { PlaceFinder } from '@/utils/webMap'
import { useNearbyPlaces } from './useNearbyPlaces'
import { usePlaceSearch } from './usePlaceSearch'

const FIRST_LOCATE_MS = 1000
/** English in every language, as are the map service's failures. */
const LOCATION_FAILED = 'Location failed'

export function usePlacePicker() {
  const leaveWith = useLeaveWith<'/pages/common/chooseLocation'>()
  const after = useDelay()
  const notice = ref('')
  let openingCenter = DEFAULT_CENTER
  let finder: PlaceFinder | undefined
  /** The pin stands where a fix, a drag or a choice has put it. Until then it is nobody's current place. */
  let isPinPlaced = false
  /** A fix comes too late once the pin has been placed otherwise. */
  const latestFix = useLatest()
  let isDone = false

  function showStatus(status: string) {
    const text = formatPlacesStatusError(status)
    if (text || notice.value.startsWith(PLACES_ERROR_PREFIX)) notice.value = text
  }

  const nearby = useNearbyPlaces(
    (center) => finder?.nearby(center),
    showStatus,
    () => isPinPlaced,
  )
  const search = usePlaceSearch((keyword) => finder?.search(keyword), showStatus)

  const { mapElement, map, loadError } = useWebMap({
    center: () => openingCenter,
    places: true,
    onReady(readyMap) {
      finder = readyMap.createPlaceFinder()
      readyMap.onIdle(() => nearby.followPin(readyMap.getCenter()))
      readyMap.onDragStart(placePin)
      void nearby.load(openingCenter)
      if (search.isActive) void search.run()
    },
  })

  function placePin() {
    isPinPlaced = true
    latestFix.cancel()
    if (notice.value === LOCATION_FAILED) notice.value = ''
    nearby.cancel()
  }

  function moveMap(how: 'setCenter' | 'panTo', point: Point) {
    placePin()
    if (!map.value) {
      openingCenter = point
      return
    }
    // Sent to where it already is, the map does not move, so it never reports that it has come to rest.
    if (isSamePoint(point, map.value.getCenter())) return nearby.followPin(point)
    map.value[how](point)
  }

  async function locate({ silent = false } = {}) {
    const isCurrent = latestFix.take()
    const { value: fix } = await attempt(getBestLocation())
    if (!isCurrent()) return
    if (!fix && !silent) showToast(LOCATION_FAILED)
    const point = fix && toPoint(fix.latitude, fix.longitude)
    if (fix || silent) notice.value = point ? '' : LOCATION_FAILED
    nearby.loading = Boolean(point) || nearby.places.length === 0
    if (point) moveMap('setCenter', point)
  }

  function selectPoi(place: PlaceEntry) {
    nearby.select(place)
    if (hasCoordinates(place)) moveMap('panTo', place)
  }

  function selectSearchResult(place: PlaceEntry) {
    search.end(place.name)
    nearby.loading = hasCoordinates(place)
    selectPoi(place)
  }

  function confirmLocation() {
    if (!nearby.selected || isDone) return
    const { _id, ...place } = nearby.selected
    if (!hasCoordinates(place)) return showToast(LOCATION_FAILED)
    isDone = true
    void leaveWith(place)
  }

  after(FIRST_LOCATE_MS, () => isPinPlaced || locate({ silent: true }))

  return {
    mapElement,
    loadError,
    mapError: computed(() => loadError.value || notice.value),
    nearby,
    search,
    relocate: () => locate(),
    selectPoi,
    selectSearchResult,
    confirmLocation,
  }
}
