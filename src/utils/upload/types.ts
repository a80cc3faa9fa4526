export interface UploadProgressEvent {
  percent: number
  totalBytesSent: number
  totalBytesExpectedToSend: number
}

export interface UploadRequest {
  filePath?: string
  /** By default the last segment of the path. */
  fileName?: string
  /** The folder in the object store. */
  dir?: string
  /** Measured when not given. */
  size?: number
  /** By default taken from the name's extension. */
  contentType?: string
  onProgress?: (event: UploadProgressEvent) => void
  /** False: a failure of the first way to the store is final. */
  fallbackToServer?: boolean
  /** The caller's own label; it is sent nowhere. */
  bizType?: string
  /** The web build alone: the content itself, bare or wrapped as `raw` or `file`. */
  file?: unknown
  /** The web build alone: try the presigned address before the server. */
  directUpload?: boolean
}

export interface UploadResult {
  key: string
  url: string
  host: string
  response: unknown
}

/** A file on its way, and what the server is told about it. */
export interface FileFacts {
  /** A slow upload may outlast its user, and the next one has sent nothing. */
  isSameSession: () => boolean
  fileName: string
  dir: string
  size: number
  contentType: string
}

/** One upload of the app, as each tier gets it. */
export interface AppUpload extends FileFacts {
  path: string
  report(percent: number, sent?: number, expected?: number): void
}
