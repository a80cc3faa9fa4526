/*
 * Keeps the app's preferences and its secrets in two separate maps, which are returned as they
 * are. A test can thus look into them or fill them beforehand, and they outlast a page load, as
 * the phone's storage does.
 */
import type { Bridge } from '../bridge.ts'

type Key = { key: string }
type SecretKey = { prefixedKey: string }

export function fakePreferences(bridge: Bridge) {
  const values = new Map<string, string>()
  bridge.register('Preferences', {
    keys: () => ({ keys: [...values.keys()] }),
    // A key that was not set gives null, while a stored empty text is given back as such.
    get: ({ key }: Key) => ({ value: values.get(key) ?? null }),
    set: ({ key, value }: Key & { value: string }) => void values.set(key, value),
    remove: ({ key }: Key) => void values.delete(key),
  })
  return values
}

export function fakeKeychain(bridge: Bridge) {
  const secrets = new Map<string, string>()
  bridge.register('SecureStorage', {
    internalGetItem: ({ prefixedKey }: SecretKey) => ({ data: secrets.get(prefixedKey) ?? null }),
    internalSetItem: ({ prefixedKey, data }: SecretKey & { data: string }) =>
      void secrets.set(prefixedKey, data),
    internalRemoveItem: ({ prefixedKey }: SecretKey) => ({ success: secrets.delete(prefixedKey) }),
    internalClearItemsWithPrefix({ prefix }: { prefix: string }) {
      // A map may lose entries while its keys are walked.
      for (const key of secrets.keys()) if (key.startsWith(prefix)) secrets.delete(key)
    },
  })
  return secrets
}
