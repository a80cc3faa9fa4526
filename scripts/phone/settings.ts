import { existsSync } from 'node:fs'
import { loadEnv } from 'vite'

/** Firebase's file for the Android app. Without it the package has no push. */
export const FIREBASE_FILE = 'google-services.json'

export const hasFirebase = existsSync(FIREBASE_FILE)

const settings = loadEnv('production', '.', 'APP_')

const apiRoot = settings.APP_BASE_URL || 'http:'

/** A path alone lies on the host that serves a web build. The page of a phone app comes from the phone. */
export const namesHost = /^https?:/i.test(apiRoot)

export const usesPlainHttp = !/^https:/i.test(apiRoot)

export const allowsPlainHttp = /^(1|true|yes|on)$/i.test(settings.APP_ALLOW_PLAIN_HTTP?.trim() ?? '')

/** The oldest iOS whose web view runs what Vite builds. On an older one the launch screen would never go. */
export const MINIMUM_IOS = '16.4'

/** The same for Android's web view, which is an app of its own that may be out of date. */
export const MINIMUM_WEB_VIEW = 111

/** Below `public/`: says what to update. */
export const OUTDATED_PAGE = 'static/outdated.html'
