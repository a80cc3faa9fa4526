import { defaultRangeExtractor, elementScroll, useVirtualizer, type Range } from '@tanstack/vue-virtual'
import { useEventListener } from '@vueuse/core'
import { computed, onMounted, onUpdated, ref, type Ref } from 'vue'
import type { MaybeId } from '@/domain/values'

/** A list no longer than this is drawn whole. */
const SHORT_LIST = 20

interface LongListOptions<Row> {
  rows: () => readonly Row[]
  /** What scrolls the list. */
  scroller: Readonly<Ref<HTMLElement | null>>
  /** About how high a row is. Where it is drawn, its real height counts. */
  heightOf: (row: Row) => number
  /** Tells rows apart that have a state of their own, such as an open swipe; else their places do. */
  keyOf?: (row: Row) => MaybeId
  /** A row that is drawn wherever the list stands, or -1. */
  wanted?: () => number
  /** How far below the scroller's upper end the list begins; nothing is drawn until that is known. */
  above?: () => number | undefined
  gap?: number
  /** Where the scroller stands when the list is first drawn. */
  startAt?: () => number
}

/** Draws only the rows round the view, each in its place. */
export function useLongList<Row>(options: LongListOptions<Row>) {
  const { scroller, heightOf, keyOf, wanted = () => -1, above = () => 0, gap } = options
  const hasScrolled = ref(false)
  useEventListener(scroller, 'scroll', () => (hasScrolled.value = true), { passive: true, once: true })

  /**
   * The row touched last stays drawn, as it may hold the keyboard or a sheet that it has opened. So do the two
   * beside it, to which the keyboard goes on.
   */
  let touched = -Infinity
  function drawnRows(range: Range, wantedRow: number) {
    const kept = [touched - 1, touched, touched + 1, wantedRow]
    const present = kept.filter((index) => index >= 0 && index < range.count)
    return [...new Set([...defaultRangeExtractor(range), ...present])].sort((a, b) => a - b)
  }

  // Setting the offset, even to what it is, would stop a fling.
  const scrollToFn: typeof elementScroll = (offset, move, list) => {
    if (scroller.value?.scrollTop !== offset + (move.adjustments ?? 0)) elementScroll(offset, move, list)
  }

  const rowAt = (index: number) => options.rows()[index] as Row
  // A new function has every row placed anew, so it changes with the rows alone.
  const getItemKey = computed(() => {
    const rows = options.rows()
    return (index: number) => keyOf?.(rows[index] as Row) ?? `#${index}`
  })

  const virtualizer = useVirtualizer<HTMLElement, HTMLElement>(
    computed(() => {
      const count = options.rows().length
      // Not the window's height: to tell that, the browser would lay out the page.
      const screenful = count && Math.ceil(screen.height / heightOf(rowAt(0)))
      const wantedRow = wanted()
      return {
        count,
        getScrollElement: () => (above() === undefined ? null : scroller.value),
        getItemKey: getItemKey.value,
        estimateSize: (index: number) => heightOf(rowAt(index)),
        gap,
        scrollMargin: above() ?? 0,
        initialOffset: options.startAt ?? (() => scroller.value?.scrollTop ?? 0),
        scrollToFn,
        // What comes or goes above the view leaves the rows in it where they are.
        anchorTo: hasScrolled.value && Number(scroller.value?.scrollTop) > Number(above()) ? 'end' : 'start',
        // That would also hold a list's end in its place while a row grows.
        scrollEndThreshold: -1,
        // Rows drawn in advance keep a fling from showing gaps. Until somebody scrolls they would only slow down the
        // opening and each search.
        overscan: count <= SHORT_LIST ? SHORT_LIST : hasScrolled.value ? screenful : 2,
        rangeExtractor: (range: Range) => drawnRows(range, wantedRow),
      }
    }),
  )

  // Together, once all are in the page: each measured as it comes would have the page laid out anew.
  const unmeasured = new Set<HTMLElement>()
  function measureRows() {
    for (const row of unmeasured) virtualizer.value.measureElement(row)
    unmeasured.clear()
  }
  onMounted(measureRows)
  onUpdated(() => {
    // At a list's end there was no room to scroll on until now.
    virtualizer.value._willUpdate()
    measureRows()
  })

  return {
    height: computed(() => virtualizer.value.getTotalSize()),
    drawn: computed(() =>
      virtualizer.value.getVirtualItems().map(({ index, key, start }) => ({
        index,
        key: String(key),
        top: start - (above() ?? 0),
        row: rowAt(index),
      })),
    ),
    /** For the `ref` of each row, which needs its `data-index`. */
    measure(element: unknown) {
      if (element instanceof HTMLElement) unmeasured.add(element)
    },
    noteTouch: (index: number) => void (touched = index),
    scrollToTop: () => virtualizer.value.scrollToOffset(0),
  }
}
