import { isBlank, type Id } from '@/domain/values'
import { apiPath, request, requestPage, requestRecord, type CallOptions } from '@/utils/request'

/** The contract text in its four languages. */
export interface PdfConfig {
  descriptionZh?: string | null
  descriptionEn?: string | null
  descriptionJp?: string | null
  descriptionKr?: string | null
}

export interface Preselection<Entry> {
  preselect?: Entry[] | null
  packageOut?: string | null
  customerPackageOut?: string | null
}

export interface PostPolicyRequest {
  dir: string
  fileName: string
  size: number
  contentType: string
}

export const treeCarEquipment = <Row>(params?: object) =>
  requestPage<Row>({ url: '/admin/car/equipment/tree', params })

export const listCarEquipment = <Row>(params?: object) =>
  requestPage<Row>({ url: '/admin/car/equipment/list', params })

export const getOrderPreselectEquipments = <Entry>(orderNo?: Id | null, options?: CallOptions) =>
  request<Preselection<Entry> | Entry[] | null>({
    url: apiPath`/app/equipment/preselect/${orderNo}`,
    ...options,
  })

export const pdfConfig = (formType: Id, options?: CallOptions) =>
  requestRecord<PdfConfig>({ url: apiPath`/form/pdf-config/by-type/${formType}`, ...options })

export const getCosPostPolicy = <Policy>(data: PostPolicyRequest) =>
  request<Policy>({ url: '/infra/file/post-policy', method: 'post', data })

/** A stored tenant wins over the one given here. */
export const checkUpdate = <Version>(params: object, { tenantId }: { tenantId?: Id } = {}) =>
  request<Version>({
    url: '/app/version/check',
    params,
    headers: { isToken: false },
    header: isBlank(tenantId) ? {} : { 'tenant-id': String(tenantId) },
  })
