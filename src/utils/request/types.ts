type Verb = 'get' | 'post' | 'put' | 'delete'

/** The localised names of the screen and of the operation, for the server's log of changes. */
export interface Trace {
  page?: string
  action?: string
}

/** What a caller may add to a call that an API module has put together. */
export interface CallOptions {
  header?: Record<string, string>
  /** `isToken: false` sends the call without the session; it is then never renewed. */
  headers?: { isToken?: boolean }
  timeout?: number
  /** Anything but "text" resolves with the raw body. */
  responseType?: 'text' | 'arraybuffer'
  trace?: Trace
  /** Any of the three keeps the error toast away. */
  silentErrorToast?: boolean
  suppressErrorToast?: boolean
  hideErrorToast?: boolean
  /** A session that cannot be renewed rejects the call without the offer to sign in again. */
  skipSessionDialog?: boolean
}

/** For calls that nobody at the screen has asked for. */
export const quietly = { silentErrorToast: true, skipSessionDialog: true } satisfies CallOptions

export interface RequestOptions extends CallOptions {
  /** The path under the API root; build it with `apiPath` when it holds an id. */
  url: string
  method?: Verb | Uppercase<Verb>
  params?: object
  data?: unknown
  /** Where the server may answer with the bare record: any of these fields gives it away. */
  bareKeys?: readonly string[]
}

export interface PageQuery {
  pageNum?: number
  pageNo?: number
  pageSize?: number
}

export interface ApiResponse<Data = unknown> {
  code: number
  msg?: string
  data: Data
  /** The user may not make this read: it is empty whatever the server holds. */
  refused?: true
  /** The server's own words for that. */
  reason?: unknown
}

export interface PageResult<Row, Data = unknown> extends ApiResponse<Data> {
  rows: Row[]
  total: number
}

/** What a call rejects with. Without a session it is a text. */
export interface ApiError {
  code: number
  msg: string
  data: unknown
  /** The user has seen no toast: it was the refusal of a read. */
  isUntold?: true
}

/** How the reply of a current endpoint is made to look like that of the older path. */
export interface ReplyShape {
  page?: boolean
  rowsFromData?: boolean
  firstRow?: boolean
}

/** A call after the path adapter. A retry sends this very record again. */
export interface PreparedCall extends Omit<RequestOptions, 'url' | 'method' | 'params'> {
  method: string
  path: string
  /** Encoded, with its "?"; or empty. */
  query: string
  shape: ReplyShape
}
