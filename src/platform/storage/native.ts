import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import { Preferences } from '@capacitor/preferences'
import type { StorageBackend } from './browser'

export function createNativeBackend(secretKeys: readonly string[]): StorageBackend {
  const isSecret = (key: string) => secretKeys.includes(key)

  async function read(key: string) {
    if (!isSecret(key)) return (await Preferences.get({ key })).value
    // A secret that can no longer be decrypted only means signing in again.
    return SecureStorage.getItem(key).catch(() => null)
  }

  return {
    async load() {
      const { keys } = await Preferences.keys()
      // The iOS keychain outlives an uninstall; a fresh install must not inherit the old session.
      if (keys.length === 0) await SecureStorage.clear()
      const pairs = await Promise.all([...keys, ...secretKeys].map(async (key) => [key, await read(key)]))
      return pairs.filter((pair): pair is [string, string] => pair[1] !== null)
    },
    write: (key, value) =>
      isSecret(key) ? SecureStorage.setItem(key, value) : Preferences.set({ key, value }),
    remove: (key) => (isSecret(key) ? SecureStorage.removeItem(key) : Preferences.remove({ key })),
  }
}
