import { PICTURE_EXTENSIONS } from './fileTypes'

/** Whether a text is a web page, also one that begins as XML or with the three bytes that mark UTF-8. */
export const isHtml = (text: string) =>
  /^(\xef\xbb\xbf)?\s*(<\?xml[^>]*>\s*)?<(!doctype html|!--|html|head|body|meta|title|script)/i.test(text)

const SIGNATURES = /^(\xff\xd8\xff|.PNG|GIF8|BM|RIFF.{4}WEBP|.{4}ftyp(avi|hei|hev|mif|msf)|II\*\0|MM\0\*)/s
const SVG = /^(\xef\xbb\xbf)?\s*(<\?xml[^>]*>\s*|<!--((?!-->).)*-->\s*)*<(!doctype )?svg[\s>]/is

// The start of a file, with a character for each byte, tells more than the type that a store sends: for what
// was uploaded without one that is "application/octet-stream".

export const isPicture = (start: string) => SIGNATURES.test(start) || SVG.test(start)

/** Many a back office exports its tables as pages that only Excel or Word is meant to open. */
const isOfficePage = (start: string) => start.includes('urn:schemas-microsoft-com:office')

const PAGE_OR_TEXT_EXTENSIONS = ['html', 'htm', 'xhtml', 'xml', 'txt']

/** Whether a file with this extension can begin like this: a hotspot sends its sign-in page in place of any. */
export function isAsNamed(extension: string, start: string): boolean {
  if (extension === 'pdf') return start.includes('%PDF-')
  if (PICTURE_EXTENSIONS.includes(extension)) return isPicture(start)
  return PAGE_OR_TEXT_EXTENSIONS.includes(extension) || !isHtml(start) || isOfficePage(start)
}
