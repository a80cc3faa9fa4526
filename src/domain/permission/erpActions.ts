/*
 * Builds the ERP part of the action tree from the ERP permission strings: area first, then screen.
 * The key names carry meaning, since the page table turns area and action into a path; renaming
 * one moves its guard to another page.
 */
import {
  ERP_HOME_PERMISSIONS,
  ERP_PERMISSIONS,
  getStockBillPermission,
  getStockBillQueryPermissions,
  STOCK_BILL_TYPES,
  type ErpEditable,
} from './erp'
import { anyOf, type RawRule } from './rule'

function screens(stem: ErpEditable) {
  const query = ERP_PERMISSIONS[`${stem}Query`]
  // One edit screen both creates and changes, so either right opens it; the dynamic page rules
  // pick the exact one from the query.
  const write = anyOf(ERP_PERMISSIONS[`${stem}Create`], ERP_PERMISSIONS[`${stem}Update`])
  return { list: query, detail: query, edit: write }
}

/** For an area's second resource; with the prefix "in": `inList`, `inDetail`, `inEdit`. */
function prefixedScreens<Prefix extends string>(stem: ErpEditable, prefix: Prefix) {
  const { list, detail, edit } = screens(stem)
  const actions = { [`${prefix}List`]: list, [`${prefix}Detail`]: detail, [`${prefix}Edit`]: edit }
  return actions as Record<`${Prefix}${'List' | 'Detail' | 'Edit'}`, RawRule>
}

const readStockBills = anyOf(...getStockBillQueryPermissions())
/**
 * Eight strings, create and update for four bill types; holding one of them is enough.
 */
const writeStockBills = anyOf(
  ...STOCK_BILL_TYPES.flatMap((type) => [
    getStockBillPermission(type, 'create'),
    getStockBillPermission(type, 'update'),
  ]),
)

/** One action a page, by area. */
export const erpAreaActions = {
  product: screens('product'),
  purchase: { ...screens('purchaseOrder'), ...prefixedScreens('purchaseIn', 'in') },
  sale: { ...screens('saleOrder'), ...prefixedScreens('saleOut', 'out') },
  stock: {
    list: ERP_PERMISSIONS.stockQuery,
    record: ERP_PERMISSIONS.stockRecordQuery,
    todo: readStockBills,
    billList: readStockBills,
    billDetail: readStockBills,
    billEdit: writeStockBills,
  },
  finance: {
    ...prefixedScreens('financeReceipt', 'receipt'),
    ...prefixedScreens('financePayment', 'payment'),
  },
  repair: screens('maintenanceOut'),
}

/**
 * `home` stays out of `erpAreaActions`, whose entries are read as areas: its `any` would become
 * the page erp/home/any.
 */
export const erpActions = { home: anyOf(...ERP_HOME_PERMISSIONS), ...erpAreaActions }
