import { ref, watch, type Ref } from 'vue'

/** What to do when an element comes near. */
const handlers = new WeakMap<Element, () => void>()
const observers = new WeakMap<Node, IntersectionObserver>()

function handleMoves(moves: IntersectionObserverEntry[]) {
  for (const { isIntersecting, target } of moves) if (isIntersecting) handlers.get(target)?.()
}

/**
 * Sees a screen further in each direction, so that a picture is there when the user gets to it. Each scrolling box
 * has its own observer, since a margin round the window would end at the frame of the page.
 */
function observerFor(target: Element) {
  const root = target.closest('main, .sheet-body')
  // Older web views take no document as the root.
  const box = root ?? document
  const observer = observers.get(box) ?? new IntersectionObserver(handleMoves, { root, rootMargin: '100%' })
  observers.set(box, observer)
  return observer
}

/** Turns true when the element first comes near the view, and stays so. */
export function useNearView(element: Readonly<Ref<Element | null>>) {
  const isNear = ref(false)
  watch(element, (target, _, onCleanup) => {
    if (!target || isNear.value) return
    const observer = observerFor(target)
    handlers.set(target, () => {
      isNear.value = true
      observer.unobserve(target)
    })
    observer.observe(target)
    onCleanup(() => observer.unobserve(target))
  })
  return isNear
}
