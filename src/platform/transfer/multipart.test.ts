/*
 * Compares one encoded form line by line with the expected text, once its random boundary has been
 * replaced by a fixed mark.
 */
import { expect, it } from 'vitest'
import { encodeMultipart } from './multipart'

it('encodes a form that a server can read, the file last', async () => {
  const file = { field: 'file', content: new Blob(['bytes'], { type: 'image/png' }), fileName: 'a"\r\n.png' }
  const { body, contentType } = encodeMultipart({ key: '图/a.png', policy: 'doc' }, file)
  const boundary = contentType.replace('multipart/form-data; boundary=', '--')
  // The closing line holds the same boundary with two more dashes behind it, so it turns into
  // `--B--`; the last empty string is what follows the final line break.
  expect((await body.text()).replaceAll(boundary, '--B').split('\r\n')).toEqual([
    ...['--B', 'Content-Disposition: form-data; name="key"', '', '图/a.png'],
    ...['--B', 'Content-Disposition: form-data; name="policy"', '', 'doc'],
    ...['--B', 'Content-Disposition: form-data; name="file"; filename="a%22%0D%0A.png"'],
    ...['Content-Type: image/png', '', 'bytes', '--B--', ''],
  ])
})
