import { shallowRef } from 'vue'

/** One piece of work at a time: `run` ignores a tap that comes while the last one is still being served. */
export function useBusy() {
  const busy = shallowRef(false)

  async function run<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    if (busy.value) return undefined
    busy.value = true
    try {
      return await work()
    } finally {
      busy.value = false
    }
  }

  return { busy, run }
}
