export interface SocketListeners {
  onOpen(): void
  /** A binary frame arrives as its UTF-8 text. */
  onMessage(text: string): void
  onClose(detail: { code: number; reason: string }): void
  onError(error: unknown): void
}

export interface Socket {
  /** False when the socket is not open: the browser would drop the text without a word. */
  send(text: string): boolean
  close(): void
}

const utf8 = new TextDecoder()

/** The web view's own socket serves the phone too, since no origin rule holds one back. Throws on a bad address. */
export function openSocket(url: string, listeners: SocketListeners): Socket {
  const socket = new WebSocket(url)
  socket.binaryType = 'arraybuffer'
  socket.onopen = () => listeners.onOpen()
  socket.onmessage = ({ data }: MessageEvent<string | ArrayBuffer>) =>
    listeners.onMessage(typeof data === 'string' ? data : utf8.decode(data))
  socket.onclose = ({ code, reason }) => listeners.onClose({ code, reason })
  // The event itself leads to the address, and so to the token.
  socket.onerror = () => listeners.onError(new Error('The socket failed'))

  return {
    send(text) {
      if (socket.readyState !== WebSocket.OPEN) return false
      socket.send(text)
      return true
    },
    close: () => socket.close(),
  }
}
