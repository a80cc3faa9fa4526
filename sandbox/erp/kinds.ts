export const UNAUDITED = 10
export const AUDITED = 20

export interface Item {
  id: number
  productId?: number
  productPrice?: number
  count?: number
  taxPercent?: number
  stockCount?: number
  actualCount?: number
  warehouseId?: number
  fromWarehouseId?: number
  toWarehouseId?: number
  orderItemId?: number | null
  bizType?: number
  bizId?: number
  receiptPrice?: number
  paymentPrice?: number
  remark?: string
}

type TimeField = `${'order' | 'in' | 'out' | 'move' | 'check' | 'return' | 'receipt' | 'payment'}Time`

/** What is stored. Names, totals and progress are worked out whenever a bill is read. */
export interface Bill extends Partial<Record<TimeField, string>> {
  id: number
  no: string
  status: number
  supplierId?: number | null
  customerId?: number | null
  accountId?: number | null
  saleUserId?: number | null
  financeUserId?: number | null
  orderId?: number | null
  source?: number
  carId?: number | null
  carNumber?: string
  discountPercent?: number
  discountPrice?: number
  otherPrice?: number
  remark?: string
  creatorName: string
  createTime: string
  items: Item[]
}

export type KindName =
  | `${'purchase' | 'sale'}-${'order' | 'return'}`
  | `stock-${'in' | 'out' | 'move' | 'check'}`
  | `finance-${'receipt' | 'payment'}`
  | 'purchase-in'
  | 'sale-out'
  | 'maintenance-out'

interface Movement {
  bizType: number
  warehouseId?: number
  count: number
}

export interface Kind {
  prefix: string
  timeField: TimeField
  /** What auditing one row does to the stock. */
  moves?: (item: Item) => Movement[]
  /** An order's progress: the bills that fulfil it, their count's name, and the bills that return its goods. */
  progress?: { by: KindName; field: 'inCount' | 'outCount'; returns: KindName }
  /** The order that the bill is written against. */
  order?: KindName
  /** As the source of a receipt or payment: its code there, and the name of the amount settled. */
  settled?: { by: KindName; bizType: number; field: 'paymentPrice' | 'receiptPrice' | 'refundPrice' }
  /** A receipt's or payment's amount, on the bill and on each row. */
  amountField?: 'receiptPrice' | 'paymentPrice'
}

const moving =
  (bizType: number, sign: 1 | -1) =>
  ({ warehouseId, count = 0 }: Item) => [{ bizType, warehouseId, count: sign * count }]

export const kinds: Record<KindName, Kind> = {
  'purchase-order': {
    prefix: 'CGDD',
    timeField: 'orderTime',
    progress: { by: 'purchase-in', field: 'inCount', returns: 'purchase-return' },
  },
  'purchase-in': {
    prefix: 'CGRK',
    timeField: 'inTime',
    order: 'purchase-order',
    moves: moving(70, 1),
    settled: { by: 'finance-payment', bizType: 11, field: 'paymentPrice' },
  },
  'purchase-return': {
    prefix: 'CGTH',
    timeField: 'returnTime',
    order: 'purchase-order',
    moves: moving(80, -1),
    settled: { by: 'finance-payment', bizType: 12, field: 'refundPrice' },
  },
  'sale-order': {
    prefix: 'XSDD',
    timeField: 'orderTime',
    progress: { by: 'sale-out', field: 'outCount', returns: 'sale-return' },
  },
  'sale-out': {
    prefix: 'XSCK',
    timeField: 'outTime',
    order: 'sale-order',
    moves: moving(50, -1),
    settled: { by: 'finance-receipt', bizType: 21, field: 'receiptPrice' },
  },
  'sale-return': {
    prefix: 'XSTH',
    timeField: 'returnTime',
    order: 'sale-order',
    moves: moving(60, 1),
    settled: { by: 'finance-receipt', bizType: 22, field: 'refundPrice' },
  },
  'stock-in': { prefix: 'QTRK', timeField: 'inTime', moves: moving(10, 1) },
  'stock-out': { prefix: 'QTCK', timeField: 'outTime', moves: moving(20, -1) },
  'stock-move': {
    prefix: 'KCDB',
    timeField: 'moveTime',
    moves: ({ fromWarehouseId, toWarehouseId, count = 0 }) => [
      { bizType: 32, warehouseId: fromWarehouseId, count: -count },
      { bizType: 30, warehouseId: toWarehouseId, count },
    ],
  },
  'stock-check': {
    prefix: 'KCPD',
    timeField: 'checkTime',
    moves: ({ warehouseId, count = 0 }) => [{ bizType: count > 0 ? 40 : 42, warehouseId, count }],
  },
  'maintenance-out': { prefix: 'WXCK', timeField: 'outTime', moves: moving(52, -1) },
  'finance-receipt': { prefix: 'SKD', timeField: 'receiptTime', amountField: 'receiptPrice' },
  'finance-payment': { prefix: 'FKD', timeField: 'paymentTime', amountField: 'paymentPrice' },
}

export const kindNames = Object.keys(kinds) as KindName[]

/** "CGDD202603010007": the kind, the day it was written and its id. */
export const billNumber = (name: KindName, createTime: string, id: number) =>
  kinds[name].prefix + createTime.slice(0, 10).replaceAll('-', '') + String(id).padStart(4, '0')

/** Row ids are unique within a kind, and tell which bill the row is on. */
export const rowId = (billId: number, position: number) => billId * 1000 + position

/** Rounded, so that tenths add up as they do on paper. */
export const sum = (values: (number | null | undefined)[]) =>
  Number(values.reduce<number>((total, value) => total + (value ?? 0), 0).toFixed(6))
