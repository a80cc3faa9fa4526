// The phone app's web view has its native bridge before any script runs, so these names tell where we are.
// `globalThis`, since the tests of the rules, which import the texts and so this file, run without a window.
const isAndroidApp = 'androidBridge' in globalThis
const isIosApp = 'Capacitor' in globalThis && 'webkit' in globalThis

/** Inside the phone app. */
export const isNative = isAndroidApp || isIosApp

/** False only in the hosted web build; a browser otherwise runs the app's own code paths. */
export const isAppRuntime = import.meta.env.MODE !== 'web'

/** The bridge decides before the user agent does: an iPad's web view passes itself off as a Mac. */
export const platformName: 'android' | 'ios' =
  isIosApp || /iPhone|iPad|iPod/.test(globalThis.navigator?.userAgent ?? '') ? 'ios' : 'android'

/** Loads the side of a service that suits this device, once and on first use. */
export function chooseSide<Service>(sides: {
  browser: () => Service | Promise<Service>
  native: () => Promise<Service>
}): () => Promise<Service> {
  let service: Promise<Service> | undefined
  return () => (service ??= Promise.resolve(isNative ? sides.native() : sides.browser()))
}
