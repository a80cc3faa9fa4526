import { toText } from '@/domain/values'
import { storeKeys, userStorage, type UserRecord } from './record'

/** The nickname, else the login name; from the store, else from what is kept on the phone. */
export const getCurrentUserDisplayName = (user?: Pick<UserRecord, 'nick' | 'name'>): string =>
  [user?.nick, user?.name, userStorage.get(storeKeys.nick), userStorage.get(storeKeys.name)]
    .map((name) => toText(name).trim())
    .find(Boolean) ?? ''
