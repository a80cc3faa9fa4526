import { isHtml } from '@/domain/files/content'
import { isRecord } from '@/domain/values'
import type { ApiError } from './types'

// These texts are the same in every language.
/** What a call without a reply rejects with. It is told by its code, so the text may change. */
export const NETWORK_ERROR: ApiError = { code: -1, msg: '网络连接异常 请稍后再试!', data: {} }
export const SESSION_EXPIRED = '无效的会话，或者会话已过期，请重新登录。'
const NO_RIGHT = '暂无权限'
const UNKNOWN_ERROR = '系统未知错误，请反馈给管理员'

const errorCode: Record<number, string> = { 404: '访问资源不存在' }

/** What a failing server says when it has nothing to say. */
const genericFailureTexts = [
  '系统异常',
  '系统异常!',
  '系统异常！',
  '操作失败,系统异常!',
  '操作失败，系统异常！',
  '服务器错误,请联系管理员!',
  '服务器错误，请联系管理员！',
  UNKNOWN_ERROR,
  '后端接口连接异常',
  '系统接口500异常',
  'Internal Server Error',
  'Request failed with status code 500',
]

function textField(value: unknown, name: string): string {
  const field = isRecord(value) && value[name]
  return typeof field === 'string' ? field : ''
}

export const isWebPage = (body: unknown) =>
  typeof body === 'string' && (isHtml(body) || /^\s*<\?xml/i.test(body))

function serverFailureText(msg: string): string {
  const text = msg.trim()
  const isUseless = !text || genericFailureTexts.includes(text) || isWebPage(text)
  return isUseless ? NETWORK_ERROR.msg : text
}

export function toApiError(code: number, body: unknown): ApiError {
  const msg = textField(body, 'msg')
  return {
    code,
    msg:
      code === 500
        ? serverFailureText(msg)
        : errorCode[code] || msg || (code === 403 ? NO_RIGHT : UNKNOWN_ERROR),
    data: body || {},
  }
}

/** Whether the server has said why a call failed. */
export const hasReason = (error: unknown) => ![NETWORK_ERROR.msg, UNKNOWN_ERROR].includes(errorText(error))

export const isRefusal = (error: unknown) => isRecord(error) && error.code === 403

const unansweredCodes: unknown[] = [NETWORK_ERROR.code, 502, 503, 504]

/** Whether a call failed without a word from the server itself, which may therefore have carried it out. */
export const isUnanswered = (error: unknown) => isRecord(error) && unansweredCodes.includes(error.code)

/** Whether a failed call may succeed later. If not, it was the server's own no, as for a chat that was dissolved. */
export function isTemporary(error: unknown) {
  const code = isRecord(error) ? Number(error.code) || 0 : 0
  return code < 400 || code === 408 || code === 429 || (code >= 500 && code < 600)
}

/** The message of any rejection: the text itself, else its `msg`, else its `message`, else the fallback. */
export const errorText = (error: unknown, fallback = ''): string =>
  (typeof error === 'string' ? error : textField(error, 'msg') || textField(error, 'message')) || fallback
