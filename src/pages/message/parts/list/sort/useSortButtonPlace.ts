import { useResizeObserver } from '@vueuse/core'
import { computed, shallowRef, type Ref } from 'vue'
import { useDrag } from '@/composables/useDrag'
import {
  clampSortFabPosition,
  getDefaultSortFabPosition,
  readStoredPlace,
  type SafeArea,
} from '@/domain/im/list/sortButton'
import { storage } from '@/platform/storage'
import { userKey } from './userKey'

const TAP_SLACK = 4
const USUAL_STATUS_BAR = 20

/** Keeps the button where the user left it, and inside the element `field` as that changes size. */
export function useSortButtonPlace(field: Readonly<Ref<HTMLElement | null>>) {
  const key = userKey('b_message_sort_fab_pos_v1_')
  const { isDragging, follow } = useDrag()
  const chosenPlace = shallowRef(readStoredPlace(storage.get(key)))
  const area = shallowRef<SafeArea>({ width: 0, top: 0, bottom: 0 })
  const place = computed(() =>
    chosenPlace.value
      ? clampSortFabPosition(chosenPlace.value, area.value)
      : getDefaultSortFabPosition(area.value),
  )

  function measure() {
    if (!field.value) return
    const { offsetWidth: width, offsetTop, offsetHeight } = field.value
    area.value = { width, top: offsetTop || USUAL_STATUS_BAR, bottom: offsetTop + offsetHeight }
  }

  function startDrag(down: PointerEvent) {
    const origin = place.value
    follow(down, {
      slack: TAP_SLACK,
      move: ({ dx, dy }) => (chosenPlace.value = { x: origin.x + dx, y: origin.y + dy }),
      end({ hasMoved }) {
        if (!hasMoved) return
        chosenPlace.value = place.value
        storage.set(key, { ...place.value, customized: true })
      },
    })
  }

  useResizeObserver(field, measure)

  return { place, isDragging, startDrag }
}
