import { vi } from 'vitest'
import type { ImFrame } from '@/domain/im/frames'

/** The server's end of one socket that the app has asked for. */
export class FakeSocket {
  static readonly OPEN = 1
  readyState = 0
  readonly sent: ImFrame[] = []
  onopen?: () => void
  onmessage?: (event: { data: string | ArrayBuffer }) => void
  onclose?: (event: { code: number; reason: string }) => void

  constructor(readonly url: string) {}

  send(text: string) {
    this.sent.push(JSON.parse(text) as ImFrame)
  }

  close() {
    this.readyState = 3
  }

  accept() {
    this.readyState = FakeSocket.OPEN
    this.onopen?.()
  }

  drop() {
    this.close()
    this.onclose?.({ code: 1006, reason: '' })
  }

  push(frame: object | string) {
    const isRaw = typeof frame === 'string' || frame instanceof ArrayBuffer
    this.onmessage?.({ data: isRaw ? frame : JSON.stringify(frame) })
  }
}

/** Stands in for the network and gives back the list that the sockets are noted in. */
export function fakeSockets(): FakeSocket[] {
  const sockets: FakeSocket[] = []
  vi.stubGlobal(
    'WebSocket',
    class extends FakeSocket {
      constructor(url: string) {
        super(url)
        sockets.push(this)
      }
    },
  )
  return sockets
}
