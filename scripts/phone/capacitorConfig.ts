import type { CapacitorConfig } from '@capacitor/cli'
import packageJson from '../../package.json' with { type: 'json' }
import { manifest } from '../../src/manifest.ts'
import { hasFirebase, MINIMUM_WEB_VIEW, OUTDATED_PAGE, usesPlainHttp } from './settings.ts'

const WHITE = '#FFFFFF'

// Asked for a token without a Firebase project, the push plug-in crashes the app.
const androidPlugins = Object.keys(packageJson.dependencies).filter(
  (name) => name.includes('capacitor') && (hasFirebase || name !== '@capacitor/push-notifications'),
)

// Web-view debugging is left unset: Capacitor then allows it in debug builds only.
export const capacitorConfigFor = (platform: 'android' | 'ios'): CapacitorConfig => ({
  appId: manifest.appId,
  appName: manifest.name,
  webDir: 'dist',
  backgroundColor: WHITE,
  // The bridge's log would hold every call's arguments, passwords and tokens among them.
  loggingBehavior: 'none',
  // To a page on https://localhost the pictures of a plain-HTTP server would be mixed content.
  server: {
    androidScheme: usesPlainHttp ? 'http' : 'https',
    // iOS would open it whenever a reload cuts off the one before.
    ...(platform === 'android' && { errorPath: OUTDATED_PAGE }),
  },
  android: { includePlugins: androidPlugins, minWebViewVersion: MINIMUM_WEB_VIEW },
  plugins: {
    // The page runtime hides it once the first page is drawn.
    SplashScreen: {
      launchAutoHide: false,
      backgroundColor: WHITE,
      showSpinner: true,
      spinnerColor: '#1D5FD6',
    },
    // "LIGHT" names the background: the text is dark.
    StatusBar: { style: 'LIGHT', backgroundColor: WHITE, overlaysWebView: true },
    SystemBars: { style: 'LIGHT', insetsHandling: 'native', initialViewportFitValueHint: 'cover' },
    Keyboard: { resize: 'native' },
    // A hot update that draws no page within this time is rolled back.
    LiveUpdate: { readyTimeout: 15_000, autoDeleteBundles: true },
    PushNotifications: { presentationOptions: ['banner', 'list', 'sound'] },
  },
})
