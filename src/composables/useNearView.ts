import { ref, watch, type Ref } from 'vue'

/** A screen further in each direction, also inside a scrolling box, so that a picture is there when the user gets to it. */
const reach = { rootMargin: '100%', scrollMargin: '100%' }

/** One observer serves all elements, each with what to do when it comes near. */
let observer: IntersectionObserver | undefined
const handlers = new WeakMap<Element, () => void>()

function handleMoves(moves: IntersectionObserverEntry[]) {
  for (const { isIntersecting, target } of moves) if (isIntersecting) handlers.get(target)?.()
}

/** Turns true when the element first comes near the view, and stays so. */
export function useNearView(element: Readonly<Ref<Element | null>>) {
  const isNear = ref(false)
  watch(element, (target, _, onCleanup) => {
    if (!target || isNear.value) return
    const shared = (observer ??= new IntersectionObserver(handleMoves, reach))
    handlers.set(target, () => {
      isNear.value = true
      shared.unobserve(target)
    })
    shared.observe(target)
    onCleanup(() => shared.unobserve(target))
  })
  return isNear
}
