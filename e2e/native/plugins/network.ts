/*
 * Carries the plug-ins' HTTP calls and file transfers through the page's own `fetch`, and lets a
 * test change the connection that the app is told of. `send` is the shared way out: it gives back
 * status, headers and bytes whatever the status, and rejects when the request itself fails. The
 * callers decide what an error status means: `CapacitorHttp` hands it on as a reply,
 * `FileTransfer` rejects.
 */
import { Rejection, type Bridge } from '../bridge.ts'
import type { Disk } from './files.ts'

interface Request {
  url: string
  method?: string
  headers?: Record<string, string>
}

type Transfer = Request & { path: string; progress?: boolean }

/** Sent by the browser all the same, so that `app.calls`, `app.fail` and `app.hold` work as in any journey. */
export async function send(
  { page }: Bridge,
  { url, method = 'GET', headers = {} }: Request,
  content?: Buffer,
) {
  // Bytes cross into the page and back as Base64, because the arguments and results of `evaluate`
  // are serialised.
  const reply = await page
    .evaluate(
      async ({ url, method, headers, base64 }) => {
        const body = base64 && Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))
        const response = await fetch(url, { method, headers, body })
        // One character for each byte, from 0 to 255, which is the range that `btoa` accepts.
        const bytes = Array.from(new Uint8Array(await response.arrayBuffer()), (byte) =>
          String.fromCharCode(byte),
        )
        return {
          status: response.status,
          headers: Object.fromEntries(response.headers),
          base64: btoa(bytes.join('')),
        }
      },
      { url, method, headers, base64: content?.toString('base64') },
    )
    .catch(() => Promise.reject(new Rejection('Failed to connect', 'ConnectException')))
  return { status: reply.status, headers: reply.headers, body: Buffer.from(reply.base64, 'base64') }
}

export function fakeHttp(bridge: Bridge) {
  bridge.register('CapacitorHttp', {
    async request(request: Request & { data?: unknown; responseType?: string }) {
      // Android writes no body unless the call names its type.
      const hasBody = request.data !== undefined && request.headers?.['Content-Type']
      const content = hasBody ? Buffer.from(JSON.stringify(request.data)) : undefined
      const { status, headers, body } = await send(bridge, request, content)
      const isBytes = request.responseType === 'arraybuffer' && status < 400
      const isJson = headers['content-type']?.includes('application/json')
      // JSON comes parsed even if bytes were asked for. Other bytes come as Base64, but the body
      // of an error stays text: a 404 in plain text reads as written, even under `arraybuffer`.
      const data = isJson ? JSON.parse(body.toString()) : body.toString(isBytes ? 'base64' : 'utf8')
      return { url: request.url, status, headers, data }
    },
  })
}

export function fakeFileTransfer(bridge: Bridge, disk: Disk) {
  async function run(type: 'upload' | 'download', transfer: Transfer, content?: Buffer) {
    const { status, body } = await send(bridge, transfer, content)
    if (status >= 400) {
      const code = 'OS-PLUG-FLTR-0010'
      throw new Rejection(`HTTP error: ${status}`, code, { code, httpStatus: status, body: body.toString() })
    }
    // An upload counts what was sent, a download what was received.
    const bytes = (content ?? body).length
    const progress = { type, url: transfer.url, bytes, contentLength: bytes, lengthComputable: true }
    // Reported once, after the transfer has succeeded, so the first progress is also the last.
    if (transfer.progress) await bridge.notify('FileTransfer.progress', progress)
    return { status, body, bytes }
  }

  bridge.register('FileTransfer', {
    async uploadFile(transfer: Transfer) {
      // The file is read before anything is sent, so a missing one rejects without a request.
      const { status, body, bytes } = await run('upload', transfer, disk.read(transfer.path))
      return { bytesSent: bytes, responseCode: String(status), response: body.toString() }
    },
    // The disk is touched after the transfer has succeeded; an error status leaves no file.
    downloadFile: async (transfer: Transfer) => ({
      path: disk.write(transfer.path, (await run('download', transfer)).body),
    }),
  })
}

export function fakeNetwork(bridge: Bridge) {
  bridge.register('Network', {})
  return {
    change: (connectionType: 'wifi' | 'cellular' | 'none') =>
      bridge.notify('Network.networkStatusChange', { connected: connectionType !== 'none', connectionType }),
  }
}
