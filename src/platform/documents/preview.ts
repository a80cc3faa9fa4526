import { isLocalFile } from '../files'
import { isNative } from '../runtime'
import { openExternal } from '../system'
import { viewDocument } from '.'

/** Time for the browser's viewer to read an object address. */
const READING_MS = 60_000

function showInThisPage(address: string) {
  const { protocol } = new URL(address, location.href)
  if (!['http:', 'https:', 'blob:'].includes(protocol)) return false
  location.assign(address)
  if (protocol === 'blob:') setTimeout(() => URL.revokeObjectURL(address), READING_MS)
  return true
}

/**
 * A browser leaves the page for its own viewer; a phone hands the document to the system. False for an address
 * that a page must not move to, such as a script's.
 */
export async function previewDocument(address: string): Promise<boolean> {
  if (isLocalFile(address)) await viewDocument(address)
  else if (isNative) await openExternal(address)
  else return showInThisPage(address)
  return true
}
