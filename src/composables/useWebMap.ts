import { onMounted, onScopeDispose, ref, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { Point } from '@/domain/geo/location'
import { createWebMap, ensureGoogle, type WebMap } from '@/utils/webMap'
import { useBusy } from './useBusy'

interface WebMapOptions {
  /** Read when the script has loaded, so that a point learnt in the meantime counts. */
  center: MaybeRefOrGetter<Point>
  zoom?: MaybeRefOrGetter<number>
  places?: boolean
  /** For a failure that has no words of its own. */
  failureText?: string
  onReady?: (map: WebMap) => void
}

/** A map in the element given `ref="mapElement"`. A `loadError` stays until a `retry` succeeds. */
export function useWebMap(options: WebMapOptions) {
  const { center, zoom, places, failureText = 'Google Maps load failed', onReady } = options
  const mapElement = shallowRef<HTMLElement | null>(null)
  const map = shallowRef<WebMap>()
  const loadError = ref('')
  const { run } = useBusy()

  async function load() {
    try {
      await ensureGoogle({ places })
      map.value = createWebMap(mapElement.value, toValue(center), toValue(zoom))
      loadError.value = ''
      onReady?.(map.value)
    } catch (error) {
      loadError.value = (error instanceof Error && error.message) || failureText
    }
  }

  onMounted(load)
  onScopeDispose(() => map.value?.removeListeners())

  function retry() {
    if (loadError.value && !map.value) void run(load)
  }

  return { mapElement, map, loadError, retry }
}
