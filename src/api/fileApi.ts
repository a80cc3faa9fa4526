import { http } from '@/utils/request'

export interface FileRegistration {
  configId: unknown
  path: string
  name: string
  url: string
  type: string
  size: number
}

export interface PostPolicyRequest {
  dir: string
  fileName: string
  size: number
  contentType: string
}

// Silent: when one fails the file may still be stored another way, and whoever uploads tells when it is not.

export const getCosPostPolicy = (data: PostPolicyRequest) =>
  http.post('/infra/file/post-policy', data, { bareKeys: ['policy'], silentErrorToast: true })

export const getPresignedUrl = (name: string, directory: string) =>
  http.get('/infra/file/presigned-url', {
    params: { name, directory },
    bareKeys: ['uploadUrl'],
    silentErrorToast: true,
  })

export const createFile = (data: FileRegistration) =>
  http.post('/infra/file/create', data, { bareKeys: ['id'], silentErrorToast: true })

export const deleteObjects = (data: { Key: unknown }[]) => http.post('/common/cos/delete', data)
