import { appConfig } from '@/config'
import { isRecord } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { HttpError, httpRequest } from '@/platform/http'
import { noteSession } from '@/utils/auth'
import { noteServerTime } from '@/utils/clock'
import { refusedReadAnswer, success } from './emptyAnswers'
import { bodyCode, isEnvelope, isSuccessCode, toEnvelope } from './envelope'
import { errorText, NETWORK_ERROR, SESSION_EXPIRED, toApiError } from './errors'
import { buildHeaders, wantsSession } from './headers'
import { isSignIn, isSignOut, offerSignIn, withRenewal } from './session'
import type { CallOptions, PreparedCall } from './types'

type Outcome = { value: unknown } | { error: unknown } | 'expired'

export function showError(call: CallOptions, text: string) {
  const isSilent = call.silentErrorToast || call.suppressErrorToast || call.hideErrorToast
  if (text && !isSilent) showToast(text, { duration: 1500, mask: true })
}

const NO_ANSWER: Outcome = { error: NETWORK_ERROR }

/** A hotspot or a gateway answers 200 to anything: no change may pass for done by that, and no list for empty. */
function isAnswer({ method, bareKeys = [] }: PreparedCall, body: unknown) {
  if (method === 'get' && Array.isArray(body)) return true
  return isEnvelope(body) || (isRecord(body) && ['rows', ...bareKeys].some((key) => key in body))
}

function judge(call: PreparedCall, status: number, body: unknown): Outcome {
  if (status === 204 && call.method !== 'get') return { value: success(null) }
  if (status < 400 && !isAnswer(call, body)) return NO_ANSWER
  const code = status >= 400 ? status : bodyCode(body)
  if (isSuccessCode(code)) return { value: toEnvelope(body, call) }
  if (code === 401 && !isSignIn(call)) return 'expired'
  if (code === 403 && call.method === 'get') return { value: refusedReadAnswer(call, body) }
  return { error: toApiError(code, body) }
}

async function sendOnce(call: PreparedCall): Promise<Outcome> {
  const { method, data, timeout, responseType = 'text' } = call
  try {
    const url = appConfig.baseUrl + call.path + call.query
    const reply = await httpRequest({ url, method, headers: buildHeaders(call), data, timeout, responseType })
    if (isEnvelope(reply.data)) noteServerTime(reply.headers.date)
    return responseType === 'text' ? judge(call, reply.status, reply.data) : { value: reply.data }
  } catch (error) {
    return error instanceof HttpError ? NO_ANSWER : { error }
  }
}

export async function send(call: PreparedCall): Promise<unknown> {
  const isSameSession = noteSession()
  const outcome =
    (await withRenewal(
      () => sendOnce(call),
      (given) => given === 'expired' && wantsSession(call),
    )) ?? (isSignOut(call) ? 'expired' : NO_ANSWER)

  // Whatever answers a sign-in that has ended is not the next user's to keep, see or be asked about.
  if (wantsSession(call) && !isSameSession()) throw SESSION_EXPIRED
  if (outcome === 'expired') {
    if (isSameSession() && !call.skipSessionDialog) void offerSignIn()
    throw SESSION_EXPIRED
  }
  if ('value' in outcome) return outcome.value
  showError(call, errorText(outcome.error))
  throw outcome.error
}
