export { ensureImageCached, getCachedImagePathSync, previewCachedImages, removeCachedImage } from './lookup'
export { clearImageCache, deleteImageCacheItems, getImageCacheStats, listImageCacheItems } from './manage'
