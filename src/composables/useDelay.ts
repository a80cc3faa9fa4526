import { onScopeDispose } from 'vue'

/**
 * One step to be taken a little later, such as leaving after a toast. It is dropped when the page closes first, and its
 * timer with it, which would keep the closed page in memory.
 */
export function useDelay() {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isClosed = false
  onScopeDispose(() => {
    isClosed = true
    clearTimeout(timer)
  })

  return function after(milliseconds: number, step: () => unknown) {
    clearTimeout(timer)
    if (!isClosed) timer = setTimeout(step, milliseconds)
  }
}
