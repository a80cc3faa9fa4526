import { nextTick, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { taskKey, type RentalOrder } from '@/domain/order/record'
import { usePage } from '@/platform/pages'

/** By then whoever taps has seen where the cards are now. */
const SEEN_AFTER_MS = 400
const topOf = (element: Element) => element.getBoundingClientRect().top
const placeOf = (task: RentalOrder) => `${taskKey(task)} ${task.executeTime}`
const cardsIn = (box: Element) => [...box.querySelectorAll<HTMLElement>('ol > li')]

/** Whether any of the card shows between its day's heading and the tab bar. */
function isSeen(card: Element, tabBar: Element) {
  const heading = card.closest('section')?.firstElementChild
  const { top, bottom } = card.getBoundingClientRect()
  return !!heading && bottom > heading.getBoundingClientRect().bottom && top < topOf(tabBar)
}

/** A tap on a card that has just come may be meant for what was there before. */
function letGoBy(event: Event) {
  if (!(event.target instanceof Element) || !event.target.closest('li[aria-disabled]')) return
  event.preventDefault()
  event.stopPropagation()
}

/**
 * Keeps the cards in view where they are while others above them come or go, which Safari does not do by itself.
 * Where another card has come all the same, taps go by for a moment.
 */
export function useHeldCards(rows: () => readonly RentalOrder[]) {
  const { scroller, isVisible } = usePage()
  const after = useDelay()

  watch(rows, async (now, before) => {
    const box = scroller.value
    const tabBar = box?.querySelector('nav')
    const isAppended = before.every((row, index) => row === now[index])
    // Another search begins with an empty list.
    if (!box || !tabBar || !isVisible.value || isAppended || now.length === 0) return
    const known = cardsIn(box)
    const tops = new Map(known.filter((card) => isSeen(card, tabBar)).map((card) => [card, topOf(card)]))
    const passed = known.slice(0, known.findLastIndex((card) => tops.has(card)) + 1)
    const seen = before.filter((_, index) => known[index] && tops.has(known[index])).map(placeOf)
    await nextTick()
    // A covered page is not laid out.
    if (!isVisible.value) return
    const cards = cardsIn(box)
    // Until it is drawn, a new card has only an estimated height.
    const arrived = cards.filter((card) => !known.includes(card) && topOf(card) < box.clientHeight)
    for (const card of arrived) card.style.contentVisibility = 'visible'

    const shiftOf = (card: HTMLElement) => topOf(card) - (tops.get(card) ?? Infinity)
    // One that begins further up may be pushed out of view by a new one behind it.
    const left = [...tops].filter(([card, top]) => card.isConnected && top > 0).map(([card]) => card)
    // One that has been put off or brought forward does not take the view along.
    const isInPlace = (card: HTMLElement) =>
      now[cards.indexOf(card)]?.executeTime === before[known.indexOf(card)]?.executeTime
    const anchor = left.find(isInPlace)
    // Where nothing in view is left, as on the next morning, it begins with what follows the last card that he has passed.
    const [first] = cards
    const next = cards[cards.findLastIndex((card) => passed.includes(card) && isInPlace(card)) + 1]
    // By task, since a day that is drawn anew has other cards for the same ones.
    const isGone = first && next && !now.some((task) => seen.includes(placeOf(task)))
    const start = isGone ? topOf(next) - topOf(first) - box.scrollTop : 0
    const shift = anchor ? shiftOf(anchor) : start
    // At the top, what has come first is to be seen. An iPhone's list springs back from above it after a pull.
    if (Math.abs(shift) >= 1 && box.scrollTop > 0) box.scrollTop += shift

    const moved = cards.filter((card) => isSeen(card, tabBar) && Math.abs(shiftOf(card)) >= 2)
    if (moved.length === 0) return
    for (const card of moved) card.ariaDisabled = 'true'
    after(SEEN_AFTER_MS, () => cardsIn(box).forEach((card) => (card.ariaDisabled = null)))
    box.addEventListener('click', letGoBy, true)
  })
}
