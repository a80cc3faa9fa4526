import { nextTick, shallowRef, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { usePage } from '@/platform/pages'

/** By then whoever taps has seen where the cards are now. */
const SEEN_AFTER_MS = 400
const topOf = (card: Element) => card.getBoundingClientRect().top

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
    const isAppended = before.every((row, index) => row === now[index])
    if (!box || !isVisible.value || isAppended) return
    const cards = [...box.querySelectorAll('ol > li')].map((card) => ({ card, top: topOf(card) }))
    const inView = cards.filter(({ top }) => top > 0 && top < box.clientHeight)
    await nextTick()
    // A covered page is not laid out.
    if (!isVisible.value) return
    const shifts = inView.filter(({ card }) => card.isConnected).map(({ card, top }) => topOf(card) - top)
    if (shifts.length === 0) return
    // The others hold the view when one has been put off to far below.
    const shift = shifts.reduce((least, other) => (Math.abs(other) < Math.abs(least) ? other : least))
    // At the top, what has come first is to be seen.
    if (Math.abs(shift) >= 1 && box.scrollTop) box.scrollTop += shift
    if (inView.every(({ card, top }) => card.isConnected && Math.abs(topOf(card) - top) < 2)) return
    haveMoved.value = true
    after(SEEN_AFTER_MS, () => (haveMoved.value = false))
  })
  return haveMoved
}
