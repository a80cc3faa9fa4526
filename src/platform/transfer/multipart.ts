import { uniqueName } from '../files'
import type { FilePart } from './types'

const quoted = (text: string) => `"${text.replace(/["\r\n]/g, encodeURIComponent)}"`

/** A form as a browser would send it. The file comes last: the object store ignores what follows it. */
export function encodeMultipart(fields: Record<string, string>, { field, content, fileName }: FilePart) {
  const boundary = `----form${uniqueName()}`
  const opening = (name: string) => `--${boundary}\r\nContent-Disposition: form-data; name=${quoted(name)}`
  const body = new Blob([
    ...Object.entries(fields).map(([name, value]) => `${opening(name)}\r\n\r\n${value}\r\n`),
    `${opening(field)}; filename=${quoted(fileName)}\r\n`,
    `Content-Type: ${content.type || 'application/octet-stream'}\r\n\r\n`,
    content,
    `\r\n--${boundary}--\r\n`,
  ])
  return { body, contentType: `multipart/form-data; boundary=${boundary}` }
}
