import { vi } from 'vitest'
import { appConfig } from '@/config'

export interface SentCall {
  /** "GET /car/order/page?pageNo=1" */
  line: string
  headers: Record<string, string>
  body: unknown
}

/** A `Response` is sent as it is, anything else as JSON; throwing drops the connection. */
type Answer = (call: SentCall) => unknown

/** Answers in place of the network and gives back the list that the calls are noted in. */
export function fakeServer(answer: Answer = () => ({ code: 0 })): SentCall[] {
  const calls: SentCall[] = []
  vi.stubGlobal(
    'fetch',
    async (url: string, sent: { method: string; headers: SentCall['headers']; body?: string }) => {
      const line = `${sent.method} ${url.slice(appConfig.baseUrl.length)}`
      const call = { line, headers: sent.headers, body: sent.body && JSON.parse(sent.body) }
      calls.push(call)
      const reply = await answer(call)
      return reply instanceof Response ? reply : Response.json(reply)
    },
  )
  return calls
}

/** A reply that the test lets go when it chooses. */
export function heldReply() {
  let release: (reply: unknown) => void = () => {}
  const reply = new Promise((resolve) => (release = resolve))
  return { reply, release }
}
