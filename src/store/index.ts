import type { App } from 'vue'
import { setPermissionSource } from '@/utils/permission'
import { setSessionHandlers } from '@/utils/request'
import { useUserStore } from './modules/user'
import { pinia, store, type RootState } from './root'

export { DEFAULT_AVATAR, useUserStore } from './modules/user'
export { getCurrentUserDisplayName } from './modules/user/displayName'
export { userHooks } from './modules/user/hooks'
export { useRootGetters } from './root'

declare module 'vue' {
  interface ComponentCustomProperties extends Readonly<RootState> {
    $store: typeof store
  }
}

const moduleNames = ['user', 'im', 'supportQueue', 'reminder'] as const

/** Call once storage is loaded: the user store starts from what it holds. */
export function installStore(app: App) {
  app.use(pinia)

  // Global properties instead of a mixin, so that only a component that reads one pays for it.
  const { globalProperties } = app.config
  globalProperties.$store = store
  for (const name of moduleNames) {
    Object.defineProperty(globalProperties, name, { enumerable: true, get: () => store.state[name] })
  }

  setPermissionSource(useUserStore)
  setSessionHandlers({
    onTokenRenewed: (token) => useUserStore().SET_TOKEN(token),
    logOut: () => useUserStore().LogOut({ keepsUnsent: true }),
  })
}
