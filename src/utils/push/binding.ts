import { appConfig } from '@/config'
import { manifest } from '@/manifest'
import { bus } from '@/platform/bus'
import { httpRequest } from '@/platform/http'
import { getSystemInfo } from '@/platform/system'
import { getSessionHeaders, getToken } from '@/utils/auth'
import { currentUserId } from '@/utils/permission'
import { bodyCode, hasLapsed, isSuccessCode, withRenewal } from '@/utils/request'
import { getRegistration } from './channel'

const appVersion = `${manifest.versionName}(${manifest.versionCode})`

let bindInFlight: Promise<unknown> | undefined
/** The user, channel, version and token that the server last accepted. */
let boundSignature = ''
/** Raised whenever a user goes, so that a binding which is still under way for them is not carried on. */
let generation = 0

function forgetBinding() {
  generation++
  bindInFlight = undefined
  boundSignature = ''
}

// A session can end without an unbinding, and the next user must not share or skip the last one's.
bus.on('session:ended', forgetBinding)

/**
 * Past the request function: a failure here must neither toast nor ask the user to sign in again. A lapsed access token
 * is renewed, or the phone would get no pushes, or go on getting those of the user who has left.
 */
const post = (path: string, data?: object) =>
  withRenewal(
    () =>
      httpRequest({
        url: appConfig.baseUrl + path,
        method: 'POST',
        headers: { ...getSessionHeaders(), 'Content-Type': 'application/json' },
        data,
      }),
    (reply) => hasLapsed(reply.status, reply.data),
  )

async function bind(): Promise<unknown> {
  if (!getToken()) throw 'not logged in'
  const ownGeneration = generation
  const { channel, token } = await getRegistration()
  const signature = [currentUserId() || 'guest', channel, appVersion, token].join(':')
  if (signature === boundSignature) return { skipped: true }

  const { brand, model, osName, osVersion, platform } = await getSystemInfo()
  if (ownGeneration !== generation) throw 'signed out meanwhile'
  const reply = await post('/app/push/bind-device', {
    clientId: token,
    pushChannel: channel,
    pushToken: token,
    platform,
    appType: 'admin',
    appVersion,
    deviceInfo: JSON.stringify({ brand, model, system: `${osName} ${osVersion}`.trim(), platform }),
  })
  if (reply?.status !== 200 || !isSuccessCode(bodyCode(reply.data, NaN))) throw reply?.data ?? 'not answered'
  if (ownGeneration === generation) boundSignature = signature
  return reply.data
}

/** Tells the server where to push for the signed-in user. Callers that come meanwhile share the request. */
export function bindPushDevice(): Promise<unknown> {
  if (bindInFlight) return bindInFlight
  const binding = bind().finally(() => {
    if (bindInFlight === binding) bindInFlight = undefined
  })
  bindInFlight = binding
  return binding
}

/** Resolves with any reply. Whatever happens, the next sign-in binds afresh. */
export async function unbindPushDevice(): Promise<unknown> {
  try {
    return getToken() ? (await post('/app/push/unbind-device'))?.data : undefined
  } finally {
    forgetBinding()
  }
}
