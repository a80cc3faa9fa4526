import { toArray, type Id } from '@/domain/values'
import { storage } from '@/platform/storage'

/** What is kept of the user, so that a restarted app knows them before the server answers. */
export interface UserRecord {
  userId: Id
  /** The login name. */
  name: string
  nick: string
  avatar: string
  roles: string[]
  permissions: string[]
  menuIds: number[]
  /** "1" or "0"; empty after logout. */
  isDispatcher: string
}

export const storeKeys: Record<keyof UserRecord, string> = {
  userId: 'ustore_userId',
  name: 'ustore_name',
  nick: 'ustore_nick',
  avatar: 'ustore_avatar',
  roles: 'ustore_roles',
  permissions: 'ustore_permissions',
  menuIds: 'ustore_menu_ids',
  isDispatcher: 'ustore_is_dispatcher',
}

export const userStorage = {
  get: storage.get,
  set: storage.set,
  clean: () => Object.values(storeKeys).forEach((key) => storage.remove(key)),
}

export function readUserRecord(): UserRecord {
  const userId = userStorage.get(storeKeys.userId)
  return {
    userId: typeof userId === 'number' ? userId : storage.getText(storeKeys.userId),
    name: storage.getText(storeKeys.name),
    nick: storage.getText(storeKeys.nick),
    avatar: storage.getText(storeKeys.avatar),
    roles: toArray(userStorage.get(storeKeys.roles)),
    permissions: toArray(userStorage.get(storeKeys.permissions)),
    menuIds: toArray(userStorage.get(storeKeys.menuIds)),
    isDispatcher: storage.getText(storeKeys.isDispatcher),
  }
}
