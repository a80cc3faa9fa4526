import { appConfig } from '@/config'
import { isBlank, isRecord } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { HttpError, httpRequest } from '@/platform/http'
import { getToken, noteSession } from '@/utils/auth'
import { refusedReadAnswer } from './emptyAnswers'
import { bodyCode, isEnvelope, isSuccessCode, toEnvelope } from './envelope'
import { exceptionText, isWebPage, NETWORK_ERROR, SESSION_EXPIRED, toApiError } from './errors'
import { buildHeaders, wantsSession } from './headers'
import { isRenewable, isSignIn, isSignOut, offerSignIn, renewSession } from './session'
import type { CallOptions, PreparedCall } from './types'

type Outcome = { value: unknown } | { error: unknown; toast: string } | 'expired'

export function showError(call: CallOptions, text: string) {
  const isSilent = call.silentErrorToast || call.suppressErrorToast || call.hideErrorToast
  if (text && !isSilent) showToast(text, { duration: 1500, mask: true })
}

const NO_ANSWER: Outcome = { error: NETWORK_ERROR, toast: NETWORK_ERROR }

/** A hotspot or a gateway answers 200 to anything. A change, above all, must not be taken for done. */
function isAnswer({ method, bareKeys }: PreparedCall, body: unknown) {
  if (method === 'get') return !isBlank(body) && !isWebPage(body)
  return isEnvelope(body) || (isRecord(body) && !!bareKeys?.some((key) => key in body))
}

function judge(call: PreparedCall, status: number, body: unknown): Outcome {
  if (status < 400 && !isAnswer(call, body)) return NO_ANSWER
  const code = status >= 400 ? status : bodyCode(body)
  if (isSuccessCode(code)) return { value: toEnvelope(body, call) }
  if (code === 401 && !isSignIn(call)) return 'expired'
  if (code === 403 && call.method === 'get') return { value: refusedReadAnswer(call, body) }
  const error = toApiError(code, body)
  return { error, toast: error.msg }
}

async function attempt(call: PreparedCall): Promise<Outcome> {
  const { method, data, timeout, responseType = 'text' } = call
  try {
    const url = appConfig.baseUrl + call.path + call.query
    const reply = await httpRequest({ url, method, headers: buildHeaders(call), data, timeout, responseType })
    return responseType === 'text' ? judge(call, reply.status, reply.data) : { value: reply.data }
  } catch (error) {
    if (error instanceof HttpError) return NO_ANSWER
    return { error, toast: exceptionText(error) }
  }
}

/** Sends a call and, when the session has expired and can be renewed, sends it once more. */
export async function send(call: PreparedCall): Promise<unknown> {
  const isSameSession = noteSession()
  const token = getToken()

  let outcome = await attempt(call)
  // A call that carried no token belongs to no session that could be renewed.
  if (outcome === 'expired' && token && isSameSession() && isRenewable(call)) {
    // A renewal ends the token before it, so one more would fail the calls that already carry the new one.
    const renewal = getToken() === token ? await renewSession() : 'done'
    if (renewal === 'unanswered' && !isSignOut(call)) outcome = NO_ANSWER
    if (renewal === 'done' && isSameSession()) outcome = await attempt(call)
  }

  // Whatever answers a sign-in that has ended is not the next user's to keep, see or be asked about.
  if (wantsSession(call) && !isSameSession()) throw SESSION_EXPIRED
  if (outcome === 'expired') {
    if (isSameSession() && !call.skipSessionDialog) void offerSignIn()
    throw SESSION_EXPIRED
  }
  if ('value' in outcome) return outcome.value
  showError(call, outcome.toast)
  throw outcome.error
}
