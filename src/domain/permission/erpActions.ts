import {
  ERP_HOME_PERMISSIONS,
  ERP_PERMISSIONS,
  getStockBillPermission,
  getStockBillQueryPermissions,
  STOCK_BILL_TYPES,
  type ErpEditable,
} from './erp'
import { anyOf } from './rule'

/** The list, detail and edit actions of a resource; with the prefix "in": `inList`, `inDetail`, `inEdit`. */
function screens(stem: ErpEditable, prefix = '') {
  const query = ERP_PERMISSIONS[`${stem}Query`]
  const write = anyOf(ERP_PERMISSIONS[`${stem}Create`], ERP_PERMISSIONS[`${stem}Update`])
  return prefix
    ? { [`${prefix}List`]: query, [`${prefix}Detail`]: query, [`${prefix}Edit`]: write }
    : { list: query, detail: query, edit: write }
}

const readStockBills = anyOf(...getStockBillQueryPermissions())
const writeStockBills = anyOf(
  ...STOCK_BILL_TYPES.flatMap((type) => [
    getStockBillPermission(type, 'create'),
    getStockBillPermission(type, 'update'),
  ]),
)

/** One action a page, by area. */
export const erpAreaActions = {
  product: screens('product'),
  purchase: { ...screens('purchaseOrder'), ...screens('purchaseIn', 'in') },
  sale: { ...screens('saleOrder'), ...screens('saleOut', 'out') },
  stock: {
    list: ERP_PERMISSIONS.stockQuery,
    record: ERP_PERMISSIONS.stockRecordQuery,
    todo: readStockBills,
    billList: readStockBills,
    billDetail: readStockBills,
    billEdit: writeStockBills,
  },
  finance: { ...screens('financeReceipt', 'receipt'), ...screens('financePayment', 'payment') },
  repair: screens('maintenanceOut'),
}

export const erpActions = { home: anyOf(...ERP_HOME_PERMISSIONS), ...erpAreaActions }
