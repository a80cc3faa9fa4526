type Action = () => unknown

const DEFAULT_WAIT_MS = 1000

/** Shared by both guards: a key is present exactly while its timer is pending. */
const timers = new Map<string, ReturnType<typeof setTimeout>>()

/** Minifying destroys function names, so callers should pass a key. */
const keyOf = (action: Action, key?: string) => key || action.name || 'default'

function hold(key: string, wait: number, afterwards?: Action) {
  clearTimeout(timers.get(key))
  const release = () => {
    timers.delete(key)
    afterwards?.()
  }
  timers.set(key, setTimeout(release, wait))
}

/** Runs the action at once and ignores its repeats for `wait` ms. */
export function throttleClick(action: Action, wait = DEFAULT_WAIT_MS, key?: string) {
  const name = keyOf(action, key)
  if (timers.has(name)) return
  action()
  hold(name, wait)
}

/** Runs the action `wait` ms after the last call. */
export function debounceClick(action: Action, wait = DEFAULT_WAIT_MS, key?: string) {
  hold(keyOf(action, key), wait, action)
}

/** @public */
export default { throttleClick, debounceClick }
