import { vi } from 'vitest'
import { createApp } from 'vue'
import { fakeSockets } from './fakeSocket'

export const MY_ID = 4

/** A new process of the app, with messaging on and a user signed in. Only `localStorage` is from before. */
export async function startChatPhone() {
  vi.resetModules()
  vi.stubEnv('APP_FEATURE_IM', 'on')
  for (const level of ['log', 'debug', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  const sockets = fakeSockets()
  await (await import('@/platform/storage')).loadStorage()
  const { installStore, useUserStore } = await import('@/store')
  const auth = await import('@/utils/auth')
  const { bus } = await import('@/platform/bus')
  const { currentToast } = await import('@/platform/feedback/notices')
  const { websocket } = await import('@/utils/websocket')
  const { useImStore } = await import('@/store/modules/im')

  auth.setToken('secret-token')
  installStore(createApp({}))
  const user = useUserStore()
  user.$patch({ userId: MY_ID, permissions: ['system:message:menu'] })
  const events: string[] = []
  bus.on('*', (name) => events.push(name))

  function socket() {
    const latest = sockets.at(-1)
    if (!latest) throw new Error('The app has asked for no socket')
    return latest
  }
  const toast = () => currentToast.value?.text
  return { im: useImStore(), user, auth, websocket, sockets, socket, events, toast }
}
