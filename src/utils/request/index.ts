export { bodyCode, isSuccessCode } from './envelope'
export { errorText, SESSION_EXPIRED } from './errors'
export { recordOf, withRows } from './listResponse'
export { apiPath, tansParams, toQueryString } from './query'
export { http, request, requestPage, requestRecord } from './request'
export { setSessionHandlers } from './session'
export type {
  ApiError,
  ApiResponse,
  CallOptions,
  PageQuery,
  PageResult,
  RequestOptions,
  Trace,
} from './types'
