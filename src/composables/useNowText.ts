import { useIntervalFn } from '@vueuse/core'
import { onScopeDispose, shallowRef } from 'vue'
import { onAppShow } from '@/platform/system'
import { nowText } from '@/utils/clock'

/** The present time, for what follows the clock on screen. */
export function useNowText() {
  const text = shallowRef(nowText())
  const follow = () => {
    text.value = nowText()
  }
  useIntervalFn(follow, 1000)
  // A sleeping phone runs no timers.
  onScopeDispose(onAppShow(follow))
  return text
}
