import { request } from '@/utils/request'

export interface FileRegistration {
  configId: unknown
  path: string
  name: string
  url: string
  type: string
  size: number
}

export const getPresignedUrl = (name: string, directory: string) =>
  request({ url: '/infra/file/presigned-url', params: { name, directory } })

export const createFile = (data: FileRegistration) =>
  request({ url: '/infra/file/create', method: 'post', data })

export const deleteObjects = (data: { Key: unknown }[]) =>
  request({ url: '/common/cos/delete', method: 'post', data })
