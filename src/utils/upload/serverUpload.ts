/*
 * Uploads a file as a form post to the app's own server. The request, the session renewal and the
 * judging of the reply are in postFile; postToServer adds the directory and takes the address from
 * the reply; uploadThroughServer wraps that with the app's progress reports. The web build enters
 * at postToServer.
 */
import { appConfig } from '@/config'
import { isHtml } from '@/domain/files/content'
import { isRecord } from '@/domain/values'
import { tr } from '@/locales'
import { parseBody } from '@/platform/http'
import { TransferError, uploadFile } from '@/platform/transfer'
import { getSessionHeaders } from '@/utils/auth'
import { bodyCode, hasLapsed, isSuccessCode, withRenewal } from '@/utils/request'
import { progressFrom } from './steps'
import type { AppUpload, UploadResult } from './types'

type FilePart = Omit<Parameters<typeof uploadFile>[0], 'url' | 'headers'>

/** Goes past the request function: a failure shows no toast. */
export async function postFile(path: string, part: FilePart): Promise<Record<string, unknown>> {
  const reply = await withRenewal(
    () => uploadFile({ ...part, url: appConfig.baseUrl + path, headers: getSessionHeaders() }),
    ({ status, text }) => hasLapsed(status, parseBody(text)),
  )
  if (!reply) throw new TransferError('Network Error')
  const { status, text } = reply
  const parsed = parseBody(text)
  // The page of a gateway that refuses the file has no word for the user.
  const body = isRecord(parsed) ? parsed : { code: status, msg: isHtml(text) ? '' : text }
  // What is thrown is the reply's record, not an Error, so a catcher finds `code` and `msg` on it.
  if (!isSuccessCode(bodyCode(body, status))) throw body
  return body
}

export async function postToServer(directory: string, part: FilePart): Promise<UploadResult> {
  const body = await postFile('/infra/file/upload', { ...part, fields: { directory } })
  // A success code without an address is still a failure, as both `key` and `url` are filled from
  // it.
  if (typeof body.data !== 'string' || !body.data) throw new Error(tr('上传接口未返回图片地址'))
  return { key: body.data, url: body.data, host: '', response: body }
}

/** The server takes the file and stores it itself. */
export async function uploadThroughServer(upload: AppUpload): Promise<UploadResult> {
  upload.report(15)
  const { path: file, fileName, dir } = upload
  // The floor equals the 15 reported above, so the bar cannot fall back: 5 percent shows as 15, 40
  // as 40 and 100 as 99.
  const result = await postToServer(dir, { file, fileName, onProgress: progressFrom(15, upload) })
  upload.report(100)
  return result
}
