import { existsSync } from 'node:fs'
import { loadEnv } from 'vite'

/** Firebase's file for the Android app. Without it the package has no push. */
export const FIREBASE_FILE = 'google-services.json'

export const hasFirebase = existsSync(FIREBASE_FILE)

/** An API root that is not given in full is a plain one. */
export const usesPlainHttp = !/^https:/i.test(loadEnv('production', '.', 'APP_').APP_BASE_URL ?? '')

/** The oldest iOS whose web view runs what Vite builds. On an older one the launch screen would never go. */
export const MINIMUM_IOS = '16.4'
