import type { UserProfile } from '@/domain/user/profile'
import { normalizeUserOptionResponse } from '@/domain/user/userOption'
import { toText } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { http, type ApiResponse } from '@/utils/request'
import { postFile } from '@/utils/upload/serverUpload'

/** The names of the user's roles and positions stand beside the record. */
type ProfileReply = ApiResponse<UserProfile | null> & { roleGroup?: string; postGroup?: string }

export const getUserProfile = (): Promise<ProfileReply> => http.record<UserProfile>('/system/user/profile')

export const updateUserProfile = (data: Checked<UserProfile>) => http.put('/system/user/profile', data)

export const updateUserPwd = (oldPassword: string, newPassword: string) =>
  http.put('/system/user/profile/updatePwd', { oldPassword, newPassword })

export const listUser = (params?: object) => http.page<UserProfile>('/system/user/list', { params })

export const optionSelectUser = (params?: object) =>
  http.page('/system/user/optionselect', { params }).then(normalizeUserOptionResponse)

export const getManageTree = () => http.page('/system/user/manager').then(normalizeUserOptionResponse)

/** The address is empty when the reply holds none, be it only a gateway's page. */
export async function uploadAvatar({ filePath }: { filePath?: string }) {
  if (!filePath) throw new Error('filePath is required')
  const { data } = await postFile('/system/user/profile/avatar', { file: filePath, field: 'picturefile' })
  const url = toText(data || '')
  return { code: 200, imgUrl: url, url }
}
