import {
  isPdfImageDataUrl,
  resolvePdfImageFormat,
  resolvePdfImageMimeType,
  type PdfImageSource,
} from '@/domain/pdf/photos'
import type { TableRow } from '@/domain/pdf/table'
import { readFile, releaseTempFile, toDataUrl } from '@/platform/files'
import { httpRequest } from '@/platform/http'
import { compressImage } from '@/platform/media'
import { errorText } from '@/utils/request'

const JPEG_QUALITY = 92

/** On a phone this gets past a store that does not allow the web view's origin. */
async function requestPicture(source: string): Promise<Blob> {
  const url = new URL(source, location.href).href
  const { status, headers, data } = await httpRequest({ url, responseType: 'arraybuffer' })
  if (status < 200 || status > 299 || !(data instanceof ArrayBuffer)) {
    throw new Error(`Request image failed: ${status || 'unknown'}`)
  }
  return new Blob([data], { type: headers['content-type'] })
}

export async function fetchPdfImageDataUrl(source: string): Promise<string> {
  if (isPdfImageDataUrl(source)) return source
  // A copy that an <img> left in the HTTP cache lacks the cross-origin headers.
  const picture = await readFile(source, { cache: 'no-store' }).catch(() => requestPicture(source))
  const bytes = new Uint8Array(await picture.arrayBuffer())
  return toDataUrl(new Blob([bytes], { type: resolvePdfImageMimeType(source, bytes, picture.type) }))
}

async function convertToJpeg(dataUrl: string): Promise<string> {
  const path = await compressImage(dataUrl, JPEG_QUALITY)
  try {
    return await toDataUrl(new Blob([await readFile(path)], { type: 'image/jpeg' }))
  } finally {
    releaseTempFile(path)
  }
}

function toSource(url: string, dataUrl: string, loadError = ''): PdfImageSource {
  const contentType = dataUrl && resolvePdfImageMimeType(dataUrl)
  const imageFormat = resolvePdfImageFormat(contentType || url)
  return { url, renderSource: dataUrl || url, dataUrl, imageFormat, contentType, loadError }
}

/** A PDF holds only PNG and JPEG. */
async function normalize(photo: PdfImageSource): Promise<PdfImageSource> {
  if (photo.imageFormat === 'PNG' || photo.imageFormat === 'JPEG') return photo
  try {
    return toSource(photo.url, await convertToJpeg(photo.dataUrl))
  } catch (error) {
    console.warn('convert pdf image failed', photo.url, error)
    return photo
  }
}

async function resolvePdfImageForPdf(url: string): Promise<PdfImageSource> {
  try {
    return await normalize(toSource(url, await fetchPdfImageDataUrl(url)))
  } catch (error) {
    console.warn('prepare pdf image failed', url, error)
    return toSource(url, '', errorText(error, String(error)))
  }
}

/** Fetches each address once, however many rows show it. No photo's failure stops the others. */
export function preparePdfTableImages(rows: TableRow[]): Promise<TableRow<PdfImageSource>[]> {
  const prepared = new Map<string, Promise<PdfImageSource>>()
  function prepare(url: string) {
    const photo = prepared.get(url) ?? resolvePdfImageForPdf(url)
    prepared.set(url, photo)
    return photo
  }
  return Promise.all(
    rows.map(async (row) => ({ ...row, images: await Promise.all(row.images.map(prepare)) })),
  )
}
