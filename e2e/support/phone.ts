import type { BrowserContextOptions, LaunchOptions } from '@playwright/test'
import { findChromium } from '../../scripts/bootstrap/chromium.mjs'

export const launchOptions: LaunchOptions = {
  executablePath: findChromium(),
  args: [
    '--disable-gpu',
    '--disable-quic',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1',
  ],
}

/** A small phone at Narita airport, set to Chinese. */
export const phone = {
  viewport: { width: 360, height: 780 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Tokyo',
  geolocation: { latitude: 35.772, longitude: 140.3929, accuracy: 10 },
  permissions: ['geolocation', 'clipboard-read', 'clipboard-write'],
  reducedMotion: 'reduce',
} satisfies BrowserContextOptions
