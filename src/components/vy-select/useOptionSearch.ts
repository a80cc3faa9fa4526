/*
 * Keeps the keyword of a select and derives the options to list from it. Without a `search`, the
 * rows are filtered here by folded text; with one, the watcher asks the server after a pause in
 * typing, and its reply in `found` takes the place of the rows.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { rowsOf } from '@/composables/useLookup'
import { attempt } from '@/utils/attempt'
import { foldText, toOptions, type SelectProps } from './options'

const TYPING_PAUSE_MS = 300

/** The options that match the keyword: out of `rows`, or from the server when there is a `search`. */
export function useOptionSearch<Row extends object>(props: SelectProps<Row>) {
  const keyword = ref('')
  // Undefined means that the given rows apply; an empty array is a reply without results.
  const found = shallowRef<readonly Row[]>()
  const isSearching = ref(false)
  const hasFailed = ref(false)
  const latest = useLatest()

  const options = computed(() => toOptions(found.value ?? rowsOf(props.rows), props))
  const haystacks = computed(() =>
    options.value.map(({ label, note }) => `${foldText(label)}\n${foldText(note)}`),
  )
  const matches = computed(() => {
    const needle = foldText(keyword.value)
    // The server has already matched its reply, so it is not filtered a second time.
    if (!needle || props.search) return options.value
    const texts = haystacks.value
    return options.value.filter((_, index) => texts[index]?.includes(needle))
  })

  watch(
    () => keyword.value.trim(),
    (text, previous, onCleanup) => {
      const { search, rows } = props
      // Taken even when nothing will be asked, so that a late reply cannot refill a list whose
      // keyword was cleared.
      const isCurrent = latest.take()
      hasFailed.value = false
      // An empty keyword goes to the server only if there are no rows to show instead.
      isSearching.value = !!search && (text !== '' || !rows)
      if (!search || !isSearching.value) return (found.value = undefined)

      const ask = async () => {
        const reply = await attempt(search(text))
        if (!isCurrent()) return
        found.value = reply.value ?? []
        hasFailed.value = !reply.ok
        isSearching.value = false
      }
      // The immediate first run has no previous text and asks without the pause.
      const timer = setTimeout(ask, previous === undefined ? 0 : TYPING_PAUSE_MS)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )

  /** Folding thousands of rows is done while the keyboard slides in, not at the first key. */
  const prepareSearch = () => haystacks.value

  return { keyword, options, matches, isSearching, hasFailed, prepareSearch }
}
