import { shallowRef } from 'vue'
import { useDelay } from './useDelay'

/** A button that ignores taps for a second after one. Bind `isResting` to its `aria-disabled`. */
export function useRestingTap(action: () => unknown) {
  const isResting = shallowRef(false)
  const after = useDelay()

  function tap() {
    if (isResting.value) return
    isResting.value = true
    after(1000, () => (isResting.value = false))
    void action()
  }

  return { isResting, tap }
}
