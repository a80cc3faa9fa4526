import type { Id } from '@/domain/values'

/** A failing listener is logged; it stops neither the other listeners nor the action. */
function createHook<Args extends unknown[]>(failureLine: string) {
  const listeners = new Set<(...args: Args) => unknown>()
  return {
    /** Gives back the function that removes the listener. */
    on(listener: (...args: Args) => unknown): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    async run(...args: Args) {
      const results = await Promise.allSettled([...listeners].map(async (listener) => listener(...args)))
      for (const result of results) if (result.status === 'rejected') console.warn(failureLine, result.reason)
    },
  }
}

/** Where push and messaging join the session, so that the user store need not know them. */
export const userHooks = {
  /** Awaited while the session still stands: the place to unbind the push device. */
  beforeLogout: createHook<[]>('[LogOut] unbind push device failed'),
  /** The server has let a user go who asked for it: the place to drop what they had yet to send. */
  loggedOut: createHook<[userId: Id]>('[LogOut] cleanup websocket failed'),
  /** Shortly after each `GetInfo`, while the `im` switch is on: the place to open the socket. */
  readyForMessaging: createHook<[]>('[User Store] init websocket failed'),
}
