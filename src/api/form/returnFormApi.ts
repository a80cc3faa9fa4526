import type { ReturnForm } from '@/domain/handover/types'
import { createFormApi } from './createFormApi'

export const returnFormApi = createFormApi<ReturnForm>('/form/return')

export const {
  add: addReturn,
  update: updateReturn,
  get: getReturn,
  remove: delReturn,
  list: listReturn,
  listTree: listTreeReturn,
  reviewer: reviewerReturn,
  addInvoice: addReturnInvoice,
} = returnFormApi
