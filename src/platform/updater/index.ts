/*
 * Offers one updater for either platform; the native one sits behind a dynamic import.
 */
import { chooseSide } from '../runtime'
import { browserUpdater } from './browser'
import type { Updater } from './types'

export const getUpdater = chooseSide<Updater>({
  browser: () => browserUpdater,
  native: async () => (await import('./native')).nativeUpdater,
})
