import { chooseSide } from '../runtime'
import { browserDesk } from './browser'
import type { DocumentDesk } from './types'

// A browser has no viewer or share sheet for the app's files: there all three ways out are a download.
const desk = chooseSide<DocumentDesk>({
  browser: () => browserDesk,
  native: async () => (await import('./native')).nativeDesk,
})

/** One file from the system's chooser, or nothing when the user backs out. */
export const chooseDocument = async (types: string[] = []) => (await desk()).choose(types)

/** Shows a local file in the document viewer, from which it can be shared or saved. */
export const viewDocument = async (path: string, name?: string) => (await desk()).view(path, name)

/** Offers a local file to the apps that take its MIME type. */
export const openDocumentAs = async (path: string, contentType: string) =>
  (await desk()).openAs(path, contentType)

/** A share sheet that the user dismisses is no failure. */
export const shareDocument = async (path: string) => (await desk()).share(path)
