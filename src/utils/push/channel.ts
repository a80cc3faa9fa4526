import { appConfig } from '@/config'
import { getPushSide, type PushListeners, type PushService } from '@/platform/push'
import { pause } from '@/utils/pause'

const TOKEN_WAIT_MS = 10_000
const TOKEN_LOOK_MS = 500

/** The server's names: "unipush" is any push service but Firebase. */
export type PushChannel = 'fcm' | 'unipush'

let running: Promise<{ channel: PushChannel; service: PushService } | undefined> | undefined
let currentToken = ''

/** The id under which the running channel knows this device; none before it has registered. */
export const getClientId = () => currentToken || null

const requestToken = (service: PushService) =>
  service.requestToken().catch((error: unknown) => console.warn('[Push] token request failed', error))

async function startFirstChannel(listeners: PushListeners) {
  const side = await getPushSide()
  side
    .requestNotificationPermission()
    .catch((error: unknown) => console.warn('[Push] permission failed', error))

  const wantsFcm = appConfig.pushChannel.toLowerCase() === 'fcm'
  const candidates = [
    { channel: 'fcm', service: wantsFcm ? side.fcm : undefined },
    { channel: 'unipush', service: side.system },
  ] as const
  for (const { channel, service } of candidates) {
    if (!service) continue
    try {
      await service.start(listeners)
      void requestToken(service)
      return { channel, service }
    } catch (error) {
      console.warn(`[Push] ${channel} did not start`, error)
    }
  }
  console.warn('[Push] no push service is available')
}

/** Resolves with whether a channel runs. `onToken` hears only a token that is new. */
export async function startChannel(listeners: PushListeners): Promise<boolean> {
  running = startFirstChannel({
    ...listeners,
    onToken(text) {
      const token = text.trim()
      if (!token || token === currentToken) return
      currentToken = token
      listeners.onToken(token)
    },
  })
  return Boolean(await running)
}

/** The channel that really started and its token. Firebase is given time to find one. */
export async function getRegistration(): Promise<{ channel: PushChannel; token: string }> {
  const started = await running
  const deadline = Date.now() + TOKEN_WAIT_MS
  while (started?.channel === 'fcm' && !currentToken) {
    if (Date.now() >= deadline) throw 'FCM token empty'
    void requestToken(started.service)
    await pause(TOKEN_LOOK_MS)
  }
  if (!started || !currentToken) throw 'clientId empty'
  return { channel: started.channel, token: currentToken }
}
