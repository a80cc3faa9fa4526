import { parseJson, toArray, type RouteQuery } from '@/domain/values'
import type { RoutePath } from '@/pageTable'
import { FORM_KINDS, formKinds, formRoute } from './kinds'

const loaders = new Map<string, { apiPath: string }>([
  ['fetchUpCar', FORM_KINDS.getCar],
  ['fetchReturnCar', FORM_KINDS.returnCar],
  ['fetchExpense', FORM_KINDS.expense],
  ['fetchCondition', FORM_KINDS.condition],
  ['fetchReimbursement', FORM_KINDS.reimbursement],
  ['fetchInspection', FORM_KINDS.inspection],
  ['fetchAccident', FORM_KINDS.accident],
  ['fetchParking', FORM_KINDS.parking],
  ['fetchFine', FORM_KINDS.fine],
  ['fetchCommission', FORM_KINDS.commission],
  ['fetchMaintenance', FORM_KINDS.maintenance],
])

const isDetailRoute = (path: string): path is RoutePath =>
  formKinds.some(({ key, apiPath }) => apiPath && formRoute(key, 'detail') === path)

/** Anything but a list of whole numbers narrows nothing. */
function parseStatuses(text: string): number[] {
  const statuses = toArray<number>(parseJson(text))
  return statuses.every(Number.isInteger) ? statuses : []
}

/** What the per-type list's query asks for. A link can carry anything: null unless it names a form. */
export function readListQuery({ value = '', path = '', statuses = '' }: RouteQuery) {
  const kind = loaders.get(value)
  if (!kind || !isDetailRoute(path)) return null
  return { apiPath: kind.apiPath, detailPath: path, statuses: parseStatuses(statuses) }
}
