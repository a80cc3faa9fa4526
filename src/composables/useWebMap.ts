import { onMounted, onScopeDispose, ref, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { Point } from '@/domain/geo/location'
import { createWebMap, ensureGoogle, type WebMap } from '@/utils/webMap'

interface WebMapOptions {
  /** Read when the script has loaded, so that a point learnt in the meantime counts. */
  center: MaybeRefOrGetter<Point>
  zoom?: number
  places?: boolean
  onReady?: (map: WebMap) => void
}

/** A map in the element given `ref="mapElement"`. It is loaded once: `loadError` is final for the page. */
export function useWebMap({ center, zoom, places, onReady }: WebMapOptions) {
  const mapElement = shallowRef<HTMLElement | null>(null)
  const map = shallowRef<WebMap>()
  const loadError = ref('')

  onMounted(async () => {
    try {
      await ensureGoogle({ places })
      map.value = createWebMap(mapElement.value, toValue(center), zoom)
      onReady?.(map.value)
    } catch (error) {
      loadError.value = (error instanceof Error && error.message) || 'Google Maps load failed'
    }
  })
  onScopeDispose(() => map.value?.removeListeners())

  return { mapElement, map, loadError }
}
