import { shallowRef } from 'vue'
import { useDelay } from './useDelay'

const DOUBLE_TAP_MS = 400

/** For a tap that uncovers another control, which the second tap of a double tap would reach. */
export function useSecondTap() {
  const mayTapAgain = shallowRef(false)
  const after = useDelay()

  function noteTap() {
    mayTapAgain.value = true
    after(DOUBLE_TAP_MS, () => (mayTapAgain.value = false))
  }

  return { mayTapAgain, noteTap }
}
