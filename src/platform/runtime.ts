/** Inside the phone app, whose web view is handed the native bridge before any script runs. */
export const isNative = 'androidBridge' in window || ('Capacitor' in window && 'webkit' in window)

/** False only in the hosted web build; a browser otherwise runs the app's own code paths. */
export const isAppRuntime = import.meta.env.MODE !== 'web'

export const platformName: 'android' | 'ios' = /iPhone|iPad|iPod/.test(navigator.userAgent)
  ? 'ios'
  : 'android'

/** Loads the side of a service that suits this device, once and on first use. */
export function chooseSide<Service>(sides: {
  browser: () => Service | Promise<Service>
  native: () => Promise<Service>
}): () => Promise<Service> {
  let service: Promise<Service> | undefined
  return () => (service ??= Promise.resolve(isNative ? sides.native() : sides.browser()))
}
