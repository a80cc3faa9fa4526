import { appConfig } from '@/config'
import type { UserProfile } from '@/domain/user/profile'
import { normalizeUserOptionResponse } from '@/domain/user/userOption'
import { isRecord, toText } from '@/domain/values'
import { parseBody } from '@/platform/http'
import { uploadFile } from '@/platform/transfer'
import { getSessionHeaders } from '@/utils/auth'
import {
  bodyCode,
  isSuccessCode,
  request,
  requestPage,
  requestRecord,
  type ApiResponse,
} from '@/utils/request'

/** The names of the user's roles and positions stand beside the record. */
type ProfileReply = ApiResponse<UserProfile | null> & { roleGroup?: string; postGroup?: string }

export const getUserProfile = (): Promise<ProfileReply> =>
  requestRecord<UserProfile>({ url: '/system/user/profile' })

export const updateUserProfile = (data: UserProfile) =>
  request({ url: '/system/user/profile', method: 'put', data })

export const updateUserPwd = (oldPassword: string, newPassword: string) =>
  request({ url: '/system/user/profile/updatePwd', method: 'put', data: { oldPassword, newPassword } })

export const listUser = (params?: object) => requestPage<UserProfile>({ url: '/system/user/list', params })

export const optionSelectUser = (params?: object) =>
  requestPage({ url: '/system/user/optionselect', params }).then(normalizeUserOptionResponse)

export const getManageTree = () =>
  requestPage({ url: '/system/user/manager' }).then(normalizeUserOptionResponse)

/** Goes past the request function: no toast and no renewal. */
export async function uploadAvatar({ filePath }: { filePath?: string }) {
  if (!filePath) throw new Error('filePath is required')
  const reply = await uploadFile({
    url: `${appConfig.baseUrl}/system/user/profile/avatar`,
    file: filePath,
    field: 'picturefile',
    headers: getSessionHeaders(),
  })
  const body = parseBody(reply.text)
  // A gateway's page is no success, even with status 200.
  if (!isRecord(body)) throw reply.text ? { code: reply.status, msg: reply.text } : reply
  if (!isSuccessCode(bodyCode(body, reply.status))) throw body
  const url = toText(body.data || '')
  return { code: 200, imgUrl: url, url }
}
