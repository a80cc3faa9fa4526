/** Safari starts reading a download's address some time after the click. */
const DOWNLOAD_GRACE_MS = 30_000

/** Puts a file among the browser's downloads. */
export function saveToDownloads(content: Blob, fileName: string) {
  const href = URL.createObjectURL(content)
  Object.assign(document.createElement('a'), { href, download: fileName }).click()
  setTimeout(() => URL.revokeObjectURL(href), DOWNLOAD_GRACE_MS)
}
