/*
 * Carries uploads and downloads over `XMLHttpRequest`. The transport's methods share `send`, which
 * resolves with any HTTP reply, even a 404, and rejects with a `TransferError` when the request
 * fails, is aborted or times out.
 */
import { writeFile } from '../files'
import { toProgress, TransferError, type Transfer, type Transport } from './types'

/** Not `fetch`, which cannot report the progress of an upload. */
function send(method: string, transfer: Transfer, body?: Blob | FormData): Promise<XMLHttpRequest> {
  // A timeout of 0 means no limit.
  const { url, headers = {}, timeout = 0, onProgress } = transfer
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.timeout = timeout
    // A body marks an upload, whose reply `toReply` reads through `responseText`; that property
    // throws when the type is 'blob'.
    request.responseType = body ? 'text' : 'blob'
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    if (onProgress) {
      // The request's own progress events count the reply, not the bytes sent.
      const stream = body ? request.upload : request
      stream.onprogress = ({ loaded, total }) => onProgress(toProgress(loaded, total))
    }
    request.onload = () => resolve(request)
    request.onerror = () => reject(new TransferError('Network Error'))
    request.onabort = () => reject(new TransferError('aborted'))
    request.ontimeout = () => reject(new TransferError('timeout'))
    request.send(body)
  })
}

const toReply = ({ status, responseText }: XMLHttpRequest) => ({ status, text: responseText })

export const browserTransport: Transport = {
  async postForm(transfer, fields, { field, content, fileName }) {
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append(field, content, fileName)
    return toReply(await send('POST', transfer, form))
  },
  put: async (transfer, body) => toReply(await send('PUT', transfer, body)),
  async download(transfer, path) {
    const { status, response } = await send('GET', transfer)
    // Under any other status the blob is not the wanted file, so the path stays unwritten.
    if (status === 200) await writeFile(path, response)
    return status
  },
}
