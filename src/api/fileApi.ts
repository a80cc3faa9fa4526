import { request } from '@/utils/request'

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
  request({
    url: '/infra/file/post-policy',
    method: 'post',
    data,
    bareKeys: ['policy'],
    silentErrorToast: true,
  })

export const getPresignedUrl = (name: string, directory: string) =>
  request({
    url: '/infra/file/presigned-url',
    params: { name, directory },
    bareKeys: ['uploadUrl'],
    silentErrorToast: true,
  })

export const createFile = (data: FileRegistration) =>
  request({
    url: '/infra/file/create',
    method: 'post',
    data,
    bareKeys: ['id'],
    silentErrorToast: true,
  })

export const deleteObjects = (data: { Key: unknown }[]) =>
  request({ url: '/common/cos/delete', method: 'post', data })
