import { chooseSide } from '../runtime'
import { browserMedia } from './browser'
import type { ImageOptions, LostPhoto, MediaDevice, MediaSource } from './types'

export { compressImage, compressImageToSize, getImageInfo } from './images'
export type { ChosenFile, ChosenMedia, LostPhoto, MediaSource } from './types'

const device = chooseSide<MediaDevice>({
  browser: () => browserMedia,
  native: async () => (await import('./native')).nativeMedia,
})

/**
 * At most `count` pictures (one from the camera). Backing out rejects: see `isCancelled`.
 * A phone compresses them when asked to; whoever encodes them anew anyway need not ask.
 */
export const chooseImages = async (source: MediaSource, count = 1, options: ImageOptions = {}) =>
  (await device()).chooseImages(source, count, options)

/** Gives `keep` the photo that the last run of the app was closed behind, if any. It is the caller's from then on. */
export const findLostPhoto = async (keep: (photo: LostPhoto) => void) => (await device()).findLostPhoto(keep)

/** The same for pictures and videos together. */
export const chooseMedia = async (source: MediaSource, count = 1) =>
  (await device()).chooseMedia(source, count)

export const isCancelled = (error: unknown) => error instanceof Error && /cancel/i.test(error.message)

/** Takes a local path, a web address or a data address. */
export const saveImageToAlbum = async (path: string) => (await device()).saveImage(path)

/** Takes a local path. */
export const saveVideoToAlbum = async (path: string) => (await device()).saveVideo(path)
