import type { Page, WebSocketRoute } from '@playwright/test'

/** The road between one phone and its messaging server. Tap it before the app is opened. */
export class ChatWire {
  private readonly held: (() => void)[] = []
  private isStarved = false
  private ends: WebSocketRoute[] = []

  static async tap(page: Page) {
    const wire = new ChatWire()
    await page.routeWebSocket(/\/websocket\/im\//, (phone) => {
      const server = phone.connectToServer()
      wire.ends = [phone, server]
      phone.onMessage((frame) => wire.carry(() => server.send(frame)))
      server.onMessage((frame) => wire.carry(() => phone.send(frame)))
    })
    return wire
  }

  private carry(send: () => void) {
    if (this.isStarved) this.held.push(send)
    else send()
  }

  /** The socket stays open, but nothing arrives at either end. */
  starve() {
    this.isStarved = true
  }

  feed() {
    this.isStarved = false
    for (const send of this.held.splice(0)) send()
  }

  /** Closes the socket, and loses what it held. */
  async cut() {
    this.held.length = 0
    this.isStarved = false
    for (const end of this.ends.splice(0)) await end.close({ code: 4000 })
  }
}
