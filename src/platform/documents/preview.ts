import { isLocalFile } from '../files'
import { isNative } from '../runtime'
import { openExternal } from '../system'
import { viewDocument } from '.'

/** Time for the browser's viewer to read an object address. */
const READING_MS = 60_000

/** A browser leaves the page for its own viewer; a phone hands the document to the system. */
export async function previewDocument(address: string) {
  if (isLocalFile(address)) return viewDocument(address)
  if (isNative) return openExternal(address)
  const { protocol } = new URL(address, location.href)
  if (!['http:', 'https:', 'blob:'].includes(protocol))
    throw new Error('This kind of address cannot be opened')
  location.assign(address)
  if (protocol === 'blob:') setTimeout(() => URL.revokeObjectURL(address), READING_MS)
}
