export { downloadToCache } from './download'
export { clearFileCache, deleteFileCacheItems, getFileCacheStats, listFileCacheItems } from './manage'
export { openFile } from './open'
/** @public */
export { isCached } from './download'
/** @public */
export { saveToPublicDir } from './open'
/** @public */
export { getCachePath } from './paths'
