import type { Id } from '@/domain/values'

/** A row of the cross-form list: it stands for one record of any kind. */
export interface BaseListRow {
  /** The record's id, which is unique only within its kind. */
  byId: Id
  formType: number
  status?: number | null
  orderId?: string | null
  carNumber?: string | null
  nickName?: string | null
  createTime?: string | null
}

/** What the filter sheet of every cross-form list sets. */
export interface RecordFilter {
  orderId: string
  carId: Id | null
  /** 0 is every kind. */
  formType: number
  storeIds: Id[]
  userIds: Id[]
  startTime: string
  endTime: string
}

export interface BaseListQuery extends Partial<RecordFilter> {
  pageNum?: number
  pageSize?: number
  status?: number | null
  statuses?: readonly number[]
  /** `statuses` are steps of handling, not of review. */
  delProgress?: boolean
  needJianJiShu?: boolean
  hasJianJiShuUpload?: number
  jianJiShuUploadStatus?: EstimateUpload | null
}

export const blankRecordFilter = (): RecordFilter => ({
  orderId: '',
  carId: null,
  formType: 0,
  storeIds: [],
  userIds: [],
  startTime: '',
  endTime: '',
})

/** Whether a filter differs from the one its list opens with. */
export const isNarrowed = (filter: object, blank: object) =>
  Object.entries(blank).some(([name, value]) => String(Reflect.get(filter, name)) !== String(value))

/** An accident's repair estimate is not needed (0), not uploaded yet (1) or uploaded (2). */
export type EstimateUpload = 0 | 1 | 2

const estimateFields = {
  0: { needJianJiShu: false },
  1: { needJianJiShu: true, hasJianJiShuUpload: 0 },
  2: { needJianJiShu: true, hasJianJiShuUpload: 1 },
}

export const estimateQuery = (upload: EstimateUpload | null): BaseListQuery =>
  upload === null ? {} : { jianJiShuUploadStatus: upload, ...estimateFields[upload] }

export const recordKey = ({ formType, byId }: BaseListRow) => `${formType}/${byId}`
