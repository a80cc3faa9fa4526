import { existsSync } from 'node:fs'
import { loadEnv } from 'vite'

/** Firebase's file for the Android app. Without it the package has no push. */
export const FIREBASE_FILE = 'google-services.json'

export const hasFirebase = existsSync(FIREBASE_FILE)

/** An API root that is not given in full is a plain one. */
export const usesPlainHttp = !/^https:/i.test(loadEnv('production', '.', 'APP_').APP_BASE_URL ?? '')
