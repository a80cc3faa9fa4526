import { legacyPathRewrite } from './adapter'
import { isRefusal, toApiError } from './errors'
import { recordOf, withRows } from './listResponse'
import { hasUnsafeSegment, splitUrl, toQueryString } from './query'
import { send, showError } from './send'
import type { ApiError, ApiResponse, PageResult, RequestOptions } from './types'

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
 * For changes: a read that the user may not make resolves here as if it were empty. Read with `http.get`, `requestPage` or
 * `requestRecord`, which reject then. A failure is shown as a toast, unless the call is silent.
 */
export function request(options: RequestOptions & { responseType: 'arraybuffer' }): Promise<ArrayBuffer>
export function request<Data = unknown>(options: RequestOptions): Promise<ApiResponse<Data>>
export function request(options: RequestOptions): Promise<unknown> {
  return dispatch(options)
}

/** A refused read rejects, without a toast, as code 403: empty, it would pass for nothing there. */
async function read<Data>(options: RequestOptions) {
  const reply = await request<Data>(options)
  if (reply.refused)
    throw { ...toApiError(403, {}), data: { msg: reply.reason }, isUntold: true } satisfies ApiError
  return reply
}

/** For pages and lists alike: `rows` is always a list. */
export const requestPage = async <Row, Data = unknown>(
  options: RequestOptions,
): Promise<PageResult<Row, Data>> => withRows<Row, Data>(await read<Data>(options))

/** For the read of one record: `data` is that record, or null when there is none. */
export async function requestRecord<Data>(options: RequestOptions): Promise<ApiResponse<Data | null>> {
  const reply = await read<Data>(options)
  return { ...reply, data: recordOf(reply) }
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

type Overrides = Partial<RequestOptions>

export const http = {
  get: <Data = unknown>(url: string, options?: Overrides) => read<Data>({ url, method: 'get', ...options }),
  post: <Data = unknown>(url: string, data?: unknown, options?: Overrides) =>
    request<Data>({ url, method: 'post', data, ...options }),
  put: <Data = unknown>(url: string, data?: unknown, options?: Overrides) =>
    request<Data>({ url, method: 'put', data, ...options }),
  delete: <Data = unknown>(url: string, options?: Overrides) =>
    request<Data>({ url, method: 'delete', ...options }),
}
