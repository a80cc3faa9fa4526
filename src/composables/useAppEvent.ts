import { onScopeDispose } from 'vue'
import { bus, type AppEvents } from '@/platform/bus'

/** Hears an app event for as long as the calling component lives, also while its page is covered. */
export function useAppEvent<Name extends keyof AppEvents>(
  name: Name,
  handler: (payload: AppEvents[Name]) => void,
) {
  bus.on(name, handler)
  onScopeDispose(() => bus.off(name, handler))
}
