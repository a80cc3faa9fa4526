import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export interface FollowUpNote {
  id?: Id
  formType: number
  /** The id of the record that the note belongs to. */
  byId: Id
  operUserId: Id
  operNickName: string
  commit: string
  followStatus: null
  createTime?: string
  /** On a note of an accident: the repair estimate that came with it. */
  jianJiShuPhoto?: string[]
}

/** The server reads the form type as `form_type` here, and as `formType` in a note. */
export const noteList = (params: { form_type: number; byId: Id }) =>
  http.page<FollowUpNote>('/form/updates/list', { params })

export const addNote = (note: FollowUpNote) => http.post('/form/updates', note)
