import { shallowRef } from 'vue'
import { useDelay } from './useDelay'

/** A button that ignores taps for a second after one. Bind `isResting` to its `aria-disabled`. */
export function useRestingTap(action: () => unknown, { startsResting = false } = {}) {
  const isResting = shallowRef(false)
  const after = useDelay()

  function rest() {
    isResting.value = true
    after(1000, () => (isResting.value = false))
  }

  function tap() {
    if (isResting.value) return
    rest()
    void action()
  }

  if (startsResting) rest()
  return { isResting, tap }
}
