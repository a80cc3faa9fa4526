/*
 * Serves the system calls inside the phone app through Capacitor's plug-ins.
 */
import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Device } from '@capacitor/device'
import { SplashScreen } from '@capacitor/splash-screen'
import type { SystemSide } from './types'

export const nativeSystem: SystemSide = {
  async getDevice() {
    const { osVersion, manufacturer, model } = await Device.getInfo()
    return { osVersion, brand: manufacturer, model }
  },
  async openUrl(url) {
    // The launcher needs no open window, so a promised address can simply be awaited first.
    const { completed } = await AppLauncher.openUrl({ url: await url })
    if (!completed) throw new Error('No app opens this address')
  },
  watchVisibility(listener) {
    void App.addListener('appStateChange', ({ isActive }) => listener(isActive))
  },
  watchBackButton(handler) {
    // Listening replaces Capacitor's own handling of the button, so a press that `handler` leaves
    // must be dealt with here.
    void App.addListener('backButton', () => {
      if (!handler()) void App.minimizeApp()
    })
  },
  hideLaunchScreen: () => SplashScreen.hide(),
}
