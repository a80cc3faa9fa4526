/*
 * Chooses a page's rule from its query where one path serves several purposes: an editor that both
 * creates and changes, or a record list with several views. Editors ask whether the query names a
 * record; `recordCentre` looks at the view and the form type. The generated form editors come
 * first in the table, so an entry written out below them wins for the same path.
 */
import { formAction, formKinds, formRoute, type FormKindKey } from '@/domain/form/kinds'
import type { RouteQuery } from '@/domain/values'
import { ERP_PERMISSIONS, getStockBillPermission, type ErpEditable } from './erp'
import { getFormTypePermissionRule } from './formTypes'
import type { PermissionRule } from './rule'

type RuleOfQuery = (query: RouteQuery) => PermissionRule

/**
 * The page's own id key or a plain `id` will do. An id of blanks counts as none, so the page is
 * then judged as one for a new record.
 */
const namesRecord = (query: RouteQuery, idKey = 'id') => Boolean(query[idKey]?.trim() || query.id?.trim())

function formEditor(kind: FormKindKey, idKey: string): RuleOfQuery {
  return (query) => formAction(kind, namesRecord(query, idKey) ? 'edit' : 'add')
}

function erpEditor(stem: ErpEditable): RuleOfQuery {
  // `product` with `id=7` gives `productUpdate`, thus "erp:product:update"; without an id it is
  // "erp:product:create".
  return (query) => ERP_PERMISSIONS[`${stem}${namesRecord(query) ? 'Update' : 'Create'}`]
}

/** A `form_type` that names no form narrows nothing, so the view's own rule holds. */
const recordCentre: RuleOfQuery = ({ form_type: formType, type }) => {
  if (type === 'check') return getFormTypePermissionRule(formType, 'reviewer') ?? 'form.record.check'
  // The right to list or to add that form is enough here, whereas `check` asks for its reviewer.
  if (type === 'my') return getFormTypePermissionRule(formType, 'viewOrAdd') ?? 'form.record.my'
  return getFormTypePermissionRule(formType, 'list') ?? 'form.record.dynamic'
}

/** The pages whose rule depends on their query; it replaces the static one. */
export const dynamicPages: Record<string, RuleOfQuery> = {
  ...Object.fromEntries(
    formKinds.flatMap(({ key, idKey }) => (idKey ? [[formRoute(key), formEditor(key, idKey)]] : [])),
  ),
  '/pages/form/settlement/index': formEditor('settlement', 'settlement_id'),
  '/pages/form/record/index': recordCentre,
  '/pages/form/record/list': recordCentre,
  '/pages/erp/product/edit': erpEditor('product'),
  '/pages/erp/purchase/edit': erpEditor('purchaseOrder'),
  '/pages/erp/purchase/in-edit': erpEditor('purchaseIn'),
  '/pages/erp/sale/edit': erpEditor('saleOrder'),
  '/pages/erp/sale/out-edit': erpEditor('saleOut'),
  '/pages/erp/finance/receipt/edit': erpEditor('financeReceipt'),
  '/pages/erp/finance/payment/edit': erpEditor('financePayment'),
  '/pages/erp/repair/edit': erpEditor('maintenanceOut'),
  '/pages/erp/stock/bill-edit': (query) =>
    getStockBillPermission(query.billType, namesRecord(query) ? 'update' : 'create'),
}
