import { nextTick, shallowRef, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { usePage } from '@/platform/pages'

/** By then whoever taps has seen where the cards are now. */
const SEEN_AFTER_MS = 400
const topOf = (element: Element) => element.getBoundingClientRect().top
const cardsIn = (box: Element) => [...box.querySelectorAll<HTMLElement>('ol > li')]

/** Whether any of the card shows between its day's heading and the tab bar. */
function isSeen(card: Element, tabBar: Element) {
  const heading = card.closest('section')?.firstElementChild
  const { top, bottom } = card.getBoundingClientRect()
  return !!heading && bottom > heading.getBoundingClientRect().bottom && top < topOf(tabBar)
}

/**
 * Keeps the cards in view where they are while others above them come or go, which Safari does not do by itself.
 * Gives whether cards have just moved all the same, so that a tap may be meant for what was there before.
 */
export function useHeldCards(rows: () => readonly unknown[]) {
  const { scroller, isVisible } = usePage()
  const haveMoved = shallowRef(false)
  const after = useDelay()

  watch(rows, async (now, before) => {
    const box = scroller.value
    const tabBar = box?.querySelector('nav')
    const isAppended = before.every((row, index) => row === now[index])
    // Another search begins with an empty list.
    if (!box || !tabBar || !isVisible.value || isAppended || now.length === 0) return
    const known = cardsIn(box)
    const cards = known.filter((card) => isSeen(card, tabBar))
    const inView = cards.map((card) => ({ card, top: topOf(card) }))
    await nextTick()
    // A covered page is not laid out.
    if (!isVisible.value) return
    // Until it is drawn, a new card has only an estimated height.
    const arrived = cardsIn(box).filter((card) => !known.includes(card) && topOf(card) < box.clientHeight)
    for (const card of arrived) card.style.contentVisibility = 'visible'
    // One that begins further up may be pushed out of view by a new one behind it.
    const shifts = inView
      .filter(({ card, top }) => card.isConnected && top > 0)
      .map(({ card, top }) => topOf(card) - top)
    // The others hold the view when one has been put off to far below.
    const [shift = 0] = shifts.sort((one, other) => Math.abs(one) - Math.abs(other))
    // At the top, what has come first is to be seen. An iPhone's list springs back from above it after a pull.
    if (Math.abs(shift) >= 1 && box.scrollTop > 0) box.scrollTop += shift
    if (inView.every(({ card, top }) => card.isConnected && Math.abs(topOf(card) - top) < 2)) return
    haveMoved.value = true
    after(SEEN_AFTER_MS, () => (haveMoved.value = false))
  })
  return haveMoved
}
