import { computed, shallowReactive, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { loadingText } from '../feedback/notices'
import { usePage } from './hooks'
import { navigateBack } from './navigation'
import { stack } from './stack'

interface Layer {
  close: () => void
  /** The page it is drawn in; none for a layer above all pages. */
  pageId?: number
}

/** Open sheets and dialogs, in the order they opened. */
const layers = shallowReactive<Layer[]>([])

/** While `isOpen`, going back calls `close` instead of closing the page. */
export function useBackDismiss(isOpen: MaybeRefOrGetter<boolean>, close: () => void) {
  const { overlay } = usePage()
  const layer = { close, pageId: stack.value.find(({ page }) => page.overlay === overlay)?.page.id }
  watch(
    () => toValue(isOpen),
    (open, _, onCleanup) => {
      if (!open) return
      layers.push(layer)
      onCleanup(() => layers.splice(layers.indexOf(layer), 1))
    },
    { immediate: true },
  )
}

/** How many times back has something to close. */
export const backDepth = computed(() => Math.max(0, stack.value.length - 1) + layers.length)

const topLayer = computed(
  () =>
    layers.findLast(({ pageId }) => pageId === undefined) ??
    layers.findLast(({ pageId }) => pageId === stack.value.at(-1)?.page.id),
)

/** Whether a sheet, a dialog, a question or a loading mask lies over the page on top. */
export const isPageBlocked = () => topLayer.value !== undefined || loadingText.value !== undefined

/** The user's back: closes the topmost layer, else the page. False when there is neither. */
export function goBack(): boolean {
  if (topLayer.value) topLayer.value.close()
  else if (stack.value.length > 1) void navigateBack()
  else return false
  return true
}
