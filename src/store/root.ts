import { createPinia, defineStore } from 'pinia'
import { sumOf } from '@/domain/values'
import { useUserStore, type UserState } from './modules/user'

interface UnreadState {
  unreadCount: number
}

/** A module's state is here from the first use of its store on. */
export interface RootState {
  user: UserState
  im?: UnreadState
  supportQueue?: UnreadState
  reminder?: UnreadState
}

export const pinia = createPinia()

export const useRootGetters = defineStore('root', {
  getters: {
    userId: () => useUserStore().userId,
    token: () => useUserStore().token,
    avatar: () => useUserStore().avatar,
    name: () => useUserStore().name,
    nick: () => useUserStore().nick,
    roles: () => useUserStore().roles,
    permissions: () => useUserStore().permissions,
    menuIds: () => useUserStore().menuIds,
    /** The number on the app icon and on the message tab. */
    unreadCount(): number {
      const { im, supportQueue, reminder } = store.state
      return sumOf([im, supportQueue, reminder], (module) => module?.unreadCount)
    },
  },
})

/** `$store`: the state of every module and the root getters, read at the time of use. */
export const store = {
  get state(): RootState {
    return { ...pinia.state.value, user: useUserStore(pinia).$state }
  },
  get getters() {
    return useRootGetters(pinia)
  },
}
