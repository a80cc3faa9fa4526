import { showToast } from '../feedback/notices'
import { platformText } from '../texts'

export const READING_TIME_MS = 3000

/** The first `count` of what was chosen, telling the user of the rest: not every chooser holds to its limit. */
export function takeFirst<Item>(chosen: Item[], count: number): Item[] {
  const leftOut = chosen.length - count
  if (leftOut > 0) {
    const text = platformText('leftOut').replace('{limit}', `${count}`).replace('{count}', `${leftOut}`)
    showToast(text, { duration: READING_TIME_MS })
  }
  return chosen.slice(0, count)
}
