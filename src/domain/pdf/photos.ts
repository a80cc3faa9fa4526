import { isRecord, toArray, toText } from '@/domain/values'

export type PdfImageFormat = 'PNG' | 'JPEG' | 'WEBP' | 'GIF'

/** A photo made ready for the PDF. */
export interface PdfImageSource {
  url: string
  /** What its element shows: the data address, or `url` when the photo could not be had. */
  renderSource: string
  dataUrl: string
  imageFormat: PdfImageFormat
  contentType: string
  loadError: string
}

const ADDRESS_FIELDS = ['url', 'originalUrl', 'src', 'path', 'filePath', 'dataUrl', 'renderSource']

function resolvePdfImageOriginalSrc(reference: unknown): string {
  const address = isRecord(reference)
    ? ADDRESS_FIELDS.map((name) => reference[name]).find(Boolean)
    : reference
  return toText(address || '').trim()
}

const isValidPdfImageSource = (address: string) => !/^(-|null|undefined)?$/i.test(address)

/** The usable addresses among a row's photo references. */
export const getPdfImageList = (images: unknown): string[] =>
  toArray(images).map(resolvePdfImageOriginalSrc).filter(isValidPdfImageSource)

const DATA_IMAGE = /^data:(image\/[^;,]+);base64,/i

export const isPdfImageDataUrl = (address: string) => DATA_IMAGE.test(address)

/** @public */
export const normalizePdfImageSource = (address: string) =>
  isPdfImageDataUrl(address) ? address : encodeURI(address)

/** The format that a MIME type or an address tells. */
export function resolvePdfImageFormat(text: string): PdfImageFormat {
  const tells = (format: string) => new RegExp(`(image/|\\.)${format}`, 'i').test(text)
  return (['PNG', 'WEBP', 'GIF'] as const).find(tells) ?? 'JPEG'
}

const SIGNATURES = Object.entries({
  png: /^\x89PNG/,
  jpeg: /^\xff\xd8\xff/,
  gif: /^GIF/,
  webp: /^RIFF.{4}WEBP/s,
})

/** By what the reply or the data address declares, else by the first bytes, else by the name. */
export function resolvePdfImageMimeType(source: string, bytes = new Uint8Array(), contentType = ''): string {
  const declared = /^\s*(image\/[^;\s]*)/i.exec(contentType)?.[1] ?? DATA_IMAGE.exec(source)?.[1]
  if (declared) return declared.toLowerCase().replace(/^image\/jpg$/, 'image/jpeg')
  const head = String.fromCharCode(...bytes.subarray(0, 12))
  const sniffed = SIGNATURES.find(([, signature]) => signature.test(head))?.[0]
  return `image/${sniffed ?? /^[^?]*\.(png|webp|gif)(\?|$)/.exec(source.toLowerCase())?.[1] ?? 'jpeg'}`
}
