import { legacyPathRewrite } from './adapter'
import { isRefusal, toApiError } from './errors'
import { recordOf, withRows } from './listResponse'
import { hasUnsafeSegment, splitUrl, toQueryString } from './query'
import { send, showError } from './send'
import type { ApiError, ApiResponse, PageResult, RequestOptions } from './types'

type Overrides = Partial<RequestOptions>

async function dispatch({ url, method: verb = 'get', params: given, ...options }: RequestOptions) {
  const { path, params: inPath } = splitUrl(url)
  if (hasUnsafeSegment(path)) {
    const error = toApiError(404, {})
    showError(options, error.msg)
    throw error
  }

  const method = verb.toLowerCase()
  const target = legacyPathRewrite(path, method)
  if ('localAnswer' in target) return target.localAnswer

  const params: Record<string, unknown> = { ...given, ...inPath }
  params.pageNo ??= params.pageNum
  const query = toQueryString({ ...params, ...target.params })
  return send({ ...options, method, path: target.path, query, shape: target.shape ?? {} })
}

/**
 * For changes; reads go through `http`, since one that the user may not make resolves here as if it were empty. A failure
 * is shown as a toast, unless the call is silent.
 */
export function request(options: RequestOptions & { responseType: 'arraybuffer' }): Promise<ArrayBuffer>
export function request<Data = unknown>(options: RequestOptions): Promise<ApiResponse<Data>>
export function request(options: RequestOptions): Promise<unknown> {
  return dispatch(options)
}

/** A refused read rejects, without a toast, as code 403: empty, it would pass for nothing there. */
async function get<Data = unknown>(url: string, options?: Overrides) {
  const reply = await request<Data>({ url, ...options })
  if (reply.refused)
    throw { ...toApiError(403, {}), data: { msg: reply.reason }, isUntold: true } satisfies ApiError
  return reply
}

/** For a read that counts as `none` when the user may not make it. */
export async function orIfRefused<Reply, None>(read: Promise<Reply>, none: None): Promise<Reply | None> {
  try {
    return await read
  } catch (error) {
    if (isRefusal(error)) return none
    throw error
  }
}

export const http = {
  get,
  /** For pages and lists alike: `rows` is always a list. */
  page: async <Row, Data = unknown>(url: string, options?: Overrides): Promise<PageResult<Row, Data>> =>
    withRows<Row, Data>(await get<Data>(url, options)),
  /** `data` is the record, or null when there is none. A reply that holds one of the `bareKeys` is the record itself. */
  async record<Data>(url: string, options?: Overrides): Promise<ApiResponse<Data | null>> {
    const reply = await get<Data>(url, options)
    const isBare = options?.bareKeys?.some((key) => key in reply)
    return { ...reply, data: recordOf(reply) ?? (isBare ? (reply as Data) : null) }
  },
  post: <Data = unknown>(url: string, data?: unknown, options?: Overrides) =>
    request<Data>({ url, method: 'post', data, ...options }),
  put: <Data = unknown>(url: string, data?: unknown, options?: Overrides) =>
    request<Data>({ url, method: 'put', data, ...options }),
  delete: <Data = unknown>(url: string, options?: Overrides) =>
    request<Data>({ url, method: 'delete', ...options }),
}
