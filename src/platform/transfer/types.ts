import { platformText } from '../texts'

export interface TransferProgress {
  loaded: number
  /** 0 when unknown. */
  total: number
  /** 0 to 100, rounded. */
  percent: number
}

export interface Transfer {
  url: string
  headers?: Record<string, string>
  /** Milliseconds; 0 for no limit. */
  timeout?: number
  onProgress?: (progress: TransferProgress) => void
}

export interface FilePart {
  field: string
  content: Blob
  fileName: string
}

export interface UploadReply {
  status: number
  text: string
}

export interface DownloadReply {
  status: number
  /** Empty unless the status is 200. */
  tempFilePath: string
}

export interface Transport {
  postForm(transfer: Transfer, fields: Record<string, string>, file: FilePart): Promise<UploadReply>
  put(transfer: Transfer, body: Blob): Promise<UploadReply>
  /** Resolves the HTTP status, having written the file when that is 200. */
  download(transfer: Transfer, path: string): Promise<number>
}

/** No reply came. The message is for the user, the reason for the log. */
export class TransferError extends Error {
  constructor(
    readonly reason: 'timeout' | 'aborted' | 'Network Error',
    cause?: unknown,
  ) {
    super(platformText('noAnswer'), { cause })
  }
}

export const toProgress = (loaded: number, total: number): TransferProgress => ({
  loaded,
  total,
  percent: total > 0 ? Math.round((loaded / total) * 100) : 0,
})
