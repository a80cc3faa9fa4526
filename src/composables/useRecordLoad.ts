import { ref } from 'vue'

export type LoadState = 'loading' | 'ready' | 'empty' | 'failed'

/** Loads one record and hands it to `apply`. Of overlapping loads only the latest counts. */
export function useRecordLoad<Item>(
  fetchRecord: () => Promise<Item | null | undefined>,
  apply: (record: Item) => unknown,
) {
  const state = ref<LoadState>('loading')
  let latest = 0

  async function load() {
    const turn = ++latest
    const settle = (outcome: LoadState) => {
      if (turn === latest) state.value = outcome
    }
    state.value = 'loading'
    try {
      const record = await fetchRecord()
      if (record && turn === latest) await apply(record)
      settle(record ? 'ready' : 'empty')
    } catch (error) {
      // The request function has told the user; the page offers another try.
      console.warn('Loading the record failed', error)
      settle('failed')
    }
  }

  return { state, load }
}
