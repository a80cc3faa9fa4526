import type { ChangeForm } from '@/domain/handover/types'
import { createFormApi } from './createFormApi'

export const changeFormApi = createFormApi<ChangeForm>('/form/change')

export const {
  add: addChange,
  update: updateChange,
  get: getChange,
  remove: delChange,
  list: listChange,
  reviewer: reviewerChange,
  addInvoice: addChangeInvoice,
} = changeFormApi
