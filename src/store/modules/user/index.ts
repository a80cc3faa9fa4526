import { defineStore } from 'pinia'
import { getInfo, login, logout } from '@/api/loginApi'
import { appConfig, featureFlags } from '@/config'
import { menuIdsOf, type PermissionInfo } from '@/domain/user/permissionInfo'
import { toArray, type Id } from '@/domain/values'
import { getToken, noteSession, removeTenantId, removeToken, setToken } from '@/utils/auth'
import { errorText, SESSION_EXPIRED } from '@/utils/request'
import { userHooks } from './hooks'
import { readUserRecord, storeKeys, userStorage, type UserRecord } from './record'

export const DEFAULT_AVATAR = '/static/avatar.svg'
const SOCKET_START_DELAY_MS = 100

export interface UserState extends UserRecord {
  token: string
}

function keep<Field extends keyof UserRecord>(state: UserRecord, field: Field, value: UserRecord[Field]) {
  state[field] = value
  userStorage.set(storeKeys[field], value)
}

function avatarAddress(avatar?: string | null): string {
  if (!avatar) return DEFAULT_AVATAR
  return avatar.startsWith('http') ? avatar : appConfig.baseUrl + avatar
}

export const useUserStore = defineStore('user', {
  state: (): UserState => ({ token: getToken(), ...readUserRecord() }),

  actions: {
    SET_TOKEN(token: string) {
      this.token = token
    },
    SET_USER_ID(userId: Id) {
      keep(this, 'userId', userId)
    },
    SET_NAME(name: string) {
      keep(this, 'name', name)
    },
    SET_NICK(nick: string) {
      keep(this, 'nick', nick)
    },
    SET_AVATAR(avatar: string) {
      keep(this, 'avatar', avatar)
    },
    SET_ROLES(roles: string[]) {
      keep(this, 'roles', roles)
    },
    SET_PERMISSIONS(permissions: string[]) {
      keep(this, 'permissions', permissions)
    },
    SET_MENU_IDS(ids: unknown) {
      keep(this, 'menuIds', toArray(ids).map(Number).filter(Number.isFinite))
    },
    SET_IS_DISPATCHER(flag: string) {
      keep(this, 'isDispatcher', flag)
    },

    applyUserInfo(info: PermissionInfo) {
      const { user, roles, permissions } = info
      this.SET_ROLES(roles.length > 0 ? roles : ['ROLE_DEFAULT'])
      this.SET_PERMISSIONS(permissions)
      this.SET_NAME(user.userName)
      this.SET_NICK(user.nickName)
      this.SET_USER_ID(user.userId)
      this.SET_AVATAR(avatarAddress(user.avatar))
      this.SET_MENU_IDS(menuIdsOf(info))
      this.SET_IS_DISPATCHER(user.isDispatcher)
      return user
    },

    async Login({ username, password }: { username: string; password: string }) {
      const result = await login(username.trim(), password)
      // Nothing of the last user may pass to this one, even if their information then fails to load.
      removeToken()
      userStorage.clean()
      this.$reset()
      setToken(result)
      this.SET_TOKEN(result.token)
      this.SET_USER_ID(result.userId)
    },

    async RefreshInfo(): Promise<PermissionInfo> {
      const info = await getInfo()
      this.applyUserInfo(info)
      return info
    },

    async GetInfo(): Promise<PermissionInfo> {
      console.log('[User Store] GetInfo start')
      try {
        const info = await this.RefreshInfo()
        console.log('[User Store] set user info', this.name, this.userId)
        if (featureFlags.isFeatureEnabled('im'))
          setTimeout(() => userHooks.readyForMessaging.run(), SOCKET_START_DELAY_MS)
        return info
      } catch (error) {
        console.warn('[User Store] getInfo failed', errorText(error))
        throw error
      }
    },

    /** What the user had yet to send goes too, unless the session ended by itself: then they are about to return. */
    async LogOut({ keepsUnsent = false } = {}) {
      const isSameSession = noteSession()
      await userHooks.beforeLogout.run()
      if (!isSameSession()) return
      await logout().catch((error: unknown) => {
        // A session that the server no longer knows is as good as logged out.
        if (error !== SESSION_EXPIRED) throw error
      })
      if (!isSameSession()) return

      if (!keepsUnsent) void userHooks.loggedOut.run(this.userId)
      // The name and the avatar stay in memory, so that the page on screen does not blank before it closes.
      this.$patch({ token: '', roles: [], permissions: [], menuIds: [], isDispatcher: '' })
      removeToken()
      removeTenantId()
      userStorage.clean()
    },
  },
})
