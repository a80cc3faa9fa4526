import type { SystemSide } from './types'

/** Opened within the tap, since Safari refuses any later one. It closes again when no address comes. */
async function openWindowFor(address: Promise<string>) {
  const opened = window.open()
  try {
    const url = await address
    if (!opened) throw new Error('The browser opened no window')
    opened.opener = null
    opened.location.replace(url)
  } catch (error) {
    opened?.close()
    throw error
  }
}

export const browserSystem: SystemSide = {
  getDevice: async () => ({ osVersion: '', brand: navigator.vendor, model: 'Browser' }),
  async openUrl(url) {
    if (typeof url !== 'string') return openWindowFor(url)
    window.open(url, url.startsWith('tel:') ? '_self' : '_blank', 'noopener')
  },
  watchVisibility(listener) {
    document.addEventListener('visibilitychange', () => listener(document.visibilityState === 'visible'))
  },
  // The browser's back button reaches the page stack through its history, and it has no launch screen.
  watchBackButton() {},
  async hideLaunchScreen() {},
}
