export { bodyCode, isSuccessCode } from './envelope'
export {
  errorText,
  hasReason,
  isRefusal,
  isTemporary,
  isUnanswered,
  NETWORK_ERROR,
  SESSION_EXPIRED,
} from './errors'
/** @public */
export { withRows } from './listResponse'
export { apiPath, toQueryString } from './query'
/** @public */
export { tansParams } from './query'
export { http, orIfRefused, request } from './request'
export { hasLapsed, setSessionHandlers, withRenewal } from './session'
/** @public */
export type { ApiError, Trace } from './types'
export { quietly } from './types'
export type { ApiResponse, CallOptions, PageQuery, PageResult, RequestOptions } from './types'
