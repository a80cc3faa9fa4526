import mitt from 'mitt'
import { chooseSide, platformName } from '../runtime'
import { browserSystem } from './browser'
import type { SystemInfo, SystemSide } from './types'

export type { SystemInfo } from './types'

const system = chooseSide<SystemSide>({
  browser: () => browserSystem,
  native: async () => (await import('./native')).nativeSystem,
})

/** The web view reports the phone's own language. */
export const getSystemLanguage = (): string => navigator.language

export async function getSystemInfo(): Promise<SystemInfo> {
  const device = await (await system()).getDevice()
  return { platform: platformName, osName: platformName, language: getSystemLanguage(), ...device }
}

/** Addresses often come from the server: never hand over one that runs a script or opens a local file. */
const OPENABLE = /^(https?|tel|mailto|geo|maps|market|itms-apps):/i

function checkAddress(url: string) {
  if (!OPENABLE.test(url)) throw new Error('This kind of address cannot be opened')
  return url
}

/**
 * Opens an address in the system's browser, or in the app that owns its scheme. Hand over one that has to be asked for
 * as a promise, within the tap: a browser opens no window after a wait.
 */
export async function openExternal(url: string | Promise<string>) {
  await (await system()).openUrl(typeof url === 'string' ? checkAddress(url) : url.then(checkAddress))
}

export const makePhoneCall = (phoneNumber: string) =>
  openExternal(`tel:${phoneNumber.replace(/[^\d+]/g, '')}`)

export const hideLaunchScreen = async () => (await system()).hideLaunchScreen()

const lifecycle = mitt<{ show: undefined; hide: undefined }>()
let isVisible = true

export const isAppVisible = () => isVisible

function listen(event: 'show' | 'hide', listener: () => void) {
  lifecycle.on(event, listener)
  return () => lifecycle.off(event, listener)
}

/** Runs on every return to the foreground; the result stops listening. */
export const onAppShow = (listener: () => void) => listen('show', listener)

export const onAppHide = (listener: () => void) => listen('hide', listener)

/** Starts following the foreground and the phone's back button. */
export async function watchSystem(onBackButton: () => boolean) {
  const side = await system()
  side.watchBackButton(onBackButton)
  side.watchVisibility((visible) => {
    if (visible === isVisible) return
    isVisible = visible
    lifecycle.emit(visible ? 'show' : 'hide')
  })
}
