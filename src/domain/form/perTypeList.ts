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

const isDetailRoute = (path: string) =>
  formKinds.some(({ key, apiPath }) => apiPath && formRoute(key, 'detail') === path)

function parseStatuses(text: string): number[] {
  try {
    const parsed: unknown = JSON.parse(text)
    return Array.isArray(parsed) && parsed.every(Number.isInteger) ? parsed : []
  } catch {
    // No statuses narrow nothing.
    return []
  }
}

/** What the per-type list's query asks for. A link can carry anything: null unless it names a form. */
export function readListQuery({ value = '', path = '', statuses = '' }: Record<string, string | undefined>) {
  const kind = loaders.get(value)
  if (!kind || !isDetailRoute(path)) return null
  return { apiPath: kind.apiPath, detailPath: path, statuses: parseStatuses(statuses) }
}
