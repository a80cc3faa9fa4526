import { ref, watch, type Ref } from 'vue'

/** A screen further in each direction, also inside a scrolling box, so that a picture is there when the user gets to it. */
const reach = { rootMargin: '100%', scrollMargin: '100%' }

const arrivals = new WeakMap<Element, () => void>()
let observer: IntersectionObserver | undefined

function welcome(entries: IntersectionObserverEntry[]) {
  for (const { isIntersecting, target } of entries) if (isIntersecting) arrivals.get(target)?.()
}

/** Turns true when the element first comes near the view, and stays so. */
export function useNearView(element: Readonly<Ref<Element | null>>) {
  const isNear = ref(false)
  watch(element, (target, _, onCleanup) => {
    if (!target || isNear.value) return
    const watcher = (observer ??= new IntersectionObserver(welcome, reach))
    arrivals.set(target, () => {
      isNear.value = true
      watcher.unobserve(target)
    })
    watcher.observe(target)
    onCleanup(() => watcher.unobserve(target))
  })
  return isNear
}
