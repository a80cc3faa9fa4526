import type { PickUpForm } from '@/domain/handover/types'
import { request } from '@/utils/request'
import { createFormApi } from './createFormApi'

export const pickUpFormApi = createFormApi<PickUpForm>('/form/pickup')

export const {
  add: addUp,
  update: updateUp,
  get: getUp,
  getBy: upByOrderId,
  remove: delUp,
  list: listUp,
  listTree: listTreeUp,
  reviewer: reviewerUp,
  addInvoice: addUpInvoice,
} = pickUpFormApi

export const downPDF = (data: object) =>
  request({
    url: '/form/pickup/downPDF',
    method: 'post',
    data,
    header: { 'Content-Type': 'application/x-www-form-urlencoded' },
    responseType: 'arraybuffer',
  })
