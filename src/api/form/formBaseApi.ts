import type { RegistrationForm } from '@/domain/claim/registration'
import type { SettlementForm } from '@/domain/claim/settlement'
import type { BaseListQuery, BaseListRow } from '@/domain/form/baseList'
import { http } from '@/utils/request'
import { createFormApi } from './createFormApi'

/** The records of every kind of form, in one list. */
export const allSettlement = (params: BaseListQuery) => http.page<BaseListRow>('/form/base/list', { params })

export const allReviewerList = (params: BaseListQuery) =>
  http.page<BaseListRow>('/form/base/reviewerList', { params })

export const settlementApi = createFormApi<SettlementForm>('/form/settlement')

export const {
  add: addSettlement,
  update: updateSettlement,
  get: getSettlement,
  remove: delSettlement,
  list: listSettlement,
  reviewer: reviewerSettlement,
} = settlementApi

const { get, add, list } = createFormApi<RegistrationForm>('/form/settlement')

/** A registration is a settlement too, but is never updated: a loaded one is filed anew. */
export const registrationApi = { get, add, list }
