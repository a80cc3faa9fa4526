import { shallowRef } from 'vue'
import { onAppShow } from '@/platform/system'
import { todayText } from './clock'

const today = shallowRef('')
let midnight: ReturnType<typeof setTimeout> | undefined

function followDay() {
  today.value = todayText()
  clearTimeout(midnight)
  midnight = setTimeout(followDay, new Date().setHours(24, 0, 0, 0) - Date.now())
}
followDay()
// A sleeping phone runs no timers.
onAppShow(followDay)

/** The present time, for a text that ages, such as "yesterday": what shows it is drawn anew once the day has turned. */
export function now(): Date {
  void today.value
  return new Date()
}
