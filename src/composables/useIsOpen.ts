import { onScopeDispose } from 'vue'

/** Whether the page or component is still open, to ask when a reply has come. */
export function useIsOpen() {
  let isGone = false
  onScopeDispose(() => (isGone = true), true)
  return () => !isGone
}
