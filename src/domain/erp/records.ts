import type { Id, MaybeId } from '@/domain/values'

/** The server leaves out, or sends as null, whatever it does not know. */
type AsSent<Fields> = { [Name in keyof Fields]?: Fields[Name] | null }

export interface ErpPage<Row> {
  list?: Row[] | null
  total?: number | null
}

/** An entry of a simple list. Accounts and warehouses mark their default. */
export interface ErpOption {
  id: Id
  name: string
  defaultStatus?: boolean | number | null
}

export type ErpProduct = AsSent<{
  id: Id
  name: string
  barCode: string
  categoryId: Id
  categoryName: string
  unitId: Id
  productUnitId: Id
  unitName: string
  /** 0 enabled, 1 disabled. */
  status: number
  standard: string
  expiryDay: number
  weight: number
  purchasePrice: number
  salePrice: number
  minPrice: number
  remark: string
  createTime: string
  stockCount: number
}>

interface GoodsFields {
  productId: Id
  productUnitId: Id
  productName: string
  productBarCode: string
  productUnitName: string
  productPrice: number
  /** On a stock count: counted less book. */
  count: number
  taxPercent: number
  stockCount: number
  actualCount: number
  warehouseId: Id
  fromWarehouseId: Id
  toWarehouseId: Id
  orderItemId: Id
  inCount: number
  outCount: number
  returnCount: number
}

interface SettlementFields {
  bizType: number
  bizId: Id
  bizNo: string
  totalPrice: number
  /** Settled before this bill. */
  receiptedPrice: number
  paidPrice: number
  /** Settled by this row. */
  receiptPrice: number
  paymentPrice: number
}

/** A row of goods, or on receipts and payments the settlement of one source bill. */
export type ErpBillItem = AsSent<{ id: Id; remark: string } & GoodsFields & SettlementFields>

export type ErpTimeField =
  `${'order' | 'in' | 'out' | 'move' | 'check' | 'return' | 'receipt' | 'payment'}Time`

/** A bill of any kind; each kind fills its share of the fields. */
export type ErpBill = AsSent<
  Record<ErpTimeField, string> & {
    id: Id
    no: string
    status: number
    supplierId: Id
    supplierName: string
    customerId: Id
    customerName: string
    accountId: Id
    accountName: string
    saleUserId: Id
    financeUserId: Id
    financeUserName: string
    maintenanceUserId: Id
    orderId: Id
    orderNo: string
    /** 0 internal repair, 1 external. */
    source: number
    carId: Id
    carNumber: string
    discountPercent: number
    depositPrice: number
    otherPrice: number
    discountPrice: number
    totalCount: number
    totalPrice: number
    inCount: number
    outCount: number
    returnCount: number
    paymentPrice: number
    receiptPrice: number
    refundPrice: number
    productNames: string
    creatorName: string
    createTime: string
    fileUrl: string
    remark: string
    /** Only when the bill is read by itself. */
    items: ErpBillItem[]
  }
>

export type ErpTradeSummary = AsSent<{ todayPrice: number; monthPrice: number }>

interface StockFields {
  id: Id
  productId: Id
  productName: string
  unitName: string
  warehouseId: Id
  warehouseName: string
  count: number
}

/** What one warehouse holds of one product. */
export type ErpStock = AsSent<StockFields & { categoryName: string }>

/** One movement: `count` is the signed change and `totalCount` what was then in stock. */
export type ErpStockRecord = AsSent<
  StockFields & {
    bizType: number
    bizNo: string
    totalCount: number
    creatorName: string
    createTime: string
  }
>

/** A record, a form or a row. One that has not been saved yet has no id. */
export interface Identified {
  id?: MaybeId
}
