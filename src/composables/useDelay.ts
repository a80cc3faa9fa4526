import { useLatest } from './useLatest'

/** One step to be taken a little later, such as leaving after a toast. It is dropped when the page closes first. */
export function useDelay() {
  const latest = useLatest()

  return function after(milliseconds: number, step: () => unknown) {
    const isDue = latest.take()
    setTimeout(() => isDue() && step(), milliseconds)
  }
}
