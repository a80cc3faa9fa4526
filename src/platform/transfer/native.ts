import { FileTransfer, type FileTransferError } from '@capacitor/file-transfer'
import { releaseTempFile, toDevicePath, writeTempFile } from '../files'
import { encodeMultipart } from './multipart'
import { toProgress, TransferError, type Transfer, type Transport, type UploadReply } from './types'

/** The plug-in rejects a failing status too; that is still a reply. */
function replyOfFailure(error: Error & { data?: FileTransferError }): UploadReply {
  if (error.data?.httpStatus) return { status: error.data.httpStatus, text: error.data.body ?? '' }
  const isTimeout = /timed? ?out/i.test(`${error.message} ${error.data?.exception}`)
  throw new TransferError(isTimeout ? 'timeout' : 'Network Error', error)
}

/** Encoded as a browser would: the phones' own HTTP clients refuse blanks and Chinese in an address. */
const wireUrl = ({ url }: Transfer) => new URL(url).href

async function run(transfer: Transfer, start: () => Promise<UploadReply>): Promise<UploadReply> {
  const listener = await FileTransfer.addListener('progress', ({ url, bytes, contentLength }) => {
    if (url === wireUrl(transfer)) transfer.onProgress?.(toProgress(bytes, Math.max(contentLength, 0)))
  })
  try {
    return await start().catch(replyOfFailure)
  } finally {
    await listener.remove()
  }
}

const toOptions = async (transfer: Transfer, path: string) => ({
  url: wireUrl(transfer),
  headers: transfer.headers,
  path: await toDevicePath(path),
  progress: Boolean(transfer.onProgress),
  connectTimeout: transfer.timeout || undefined,
  readTimeout: transfer.timeout || undefined,
  shouldEncodeUrlParams: false,
})

/** With a `Content-Type` header the plug-in sends the file as the whole body. */
async function send(method: string, transfer: Transfer, body: Blob) {
  const path = await writeTempFile(body, 'body.bin')
  return run(transfer, async () => {
    const reply = await FileTransfer.uploadFile({ ...(await toOptions(transfer, path)), method })
    return { status: Number(reply.responseCode), text: reply.response ?? '' }
  }).finally(() => releaseTempFile(path))
}

export const nativeTransport: Transport = {
  // The plug-in's own multipart upload takes no form fields.
  postForm(transfer, fields, file) {
    const { body, contentType } = encodeMultipart(fields, file)
    return send('POST', { ...transfer, headers: { ...transfer.headers, 'Content-Type': contentType } }, body)
  },
  put: (transfer, body) => send('PUT', transfer, body),
  async download(transfer, path) {
    const reply = await run(transfer, async () => {
      await FileTransfer.downloadFile(await toOptions(transfer, path)).catch((error: unknown) => {
        // The plug-in leaves behind what it had written.
        releaseTempFile(path)
        throw error
      })
      return { status: 200, text: '' }
    })
    return reply.status
  },
}
