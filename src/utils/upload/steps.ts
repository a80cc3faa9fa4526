import { createFile } from '@/api/fileApi'
import { isHtml } from '@/domain/files/content'
import { clamp, isRecord } from '@/domain/values'
import type { TransferProgress, UploadReply } from '@/platform/transfer'
import type { ApiResponse } from '@/utils/request'
import type { AppUpload, FileFacts } from './types'

/** The `data` of a reply, or the reply itself when that is empty. */
export const payloadOf = (reply: ApiResponse): Record<string, unknown> =>
  isRecord(reply.data) ? reply.data : { ...reply }

export const isStatusCodeSuccess = (status: unknown) => Number(status) >= 200 && Number(status) <= 299

/** A hotspot's sign-in page answers 200 to anything; the store answers with nothing, or in XML. */
export const isStored = ({ status, text }: UploadReply) => isStatusCodeSuccess(status) && !isHtml(text)

/** Tells the server of an object that went straight to the store; resolves the new record's id, if there is one. */
export async function register(file: FileFacts, object: { configId: unknown; path: string; url: string }) {
  if (!file.isSameSession()) return undefined
  const { configId, path, url } = object
  const reply = await createFile({
    configId,
    path,
    name: file.fileName,
    url,
    type: file.contentType,
    size: file.size,
  })
  return reply.data || reply
}

/** Stops waiting after `ms`; the work itself goes on and its outcome is ignored. */
export function withinTime<Result>(ms: number, message: string, work: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(message)), ms)
    work.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** Passes a transfer's progress on, from `floor` up to 99: the last percent is the server's answer. */
export const progressFrom =
  (floor: number, { report }: AppUpload) =>
  ({ percent, loaded, total }: TransferProgress) =>
    report(clamp(percent, floor, 99), loaded, total)
