import type { SystemSide } from './types'

export const browserSystem: SystemSide = {
  getDevice: async () => ({ osVersion: '', brand: navigator.vendor, model: 'Browser' }),
  async openUrl(url) {
    window.open(url, url.startsWith('tel:') ? '_self' : '_blank', 'noopener')
  },
  watchVisibility(listener) {
    document.addEventListener('visibilitychange', () => listener(document.visibilityState === 'visible'))
  },
  // The browser's back button reaches the page stack through its history, and it has no launch screen.
  watchBackButton() {},
  async hideLaunchScreen() {},
}
