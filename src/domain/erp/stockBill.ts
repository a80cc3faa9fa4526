/*
 * Describes the four kinds of stock bill and takes a bill through editing: a record becomes a
 * form, checks judge the form, and a payload is built from it. The config decides at each step
 * which time and partner fields are used and which warehouses and quantities a row has, so one
 * bill needs the same config throughout. Validate before building the payload, which converts the
 * values but reports no faults.
 */
import { filled, required, type Check } from '@/domain/checks'
import { toArray, toNumber, type MaybeId } from '@/domain/values'
import { firstText, hasRows, rowChecks, timeChecks } from './checks'
import { parseDecimal, readDecimal } from './decimal'
import { toBillTime, toDateClock, toEditInputValue, type DateClock } from './erpBillEdit'
import { isSameErpId } from './erpId'
import { goodsNumbers, toGoodsRow, type GoodsMode, type GoodsRow, type WarehouseField } from './goodsRow'
import { partnerFields, type PartnerFields } from './partners'
import { propose } from './proposals'
import type { ErpBill, ErpBillItem, ErpTimeField } from './records'
import { asStored, repeatedPlace } from './stockCount'

// The titles, labels and messages here stay Chinese in every language.

export interface StockBillConfig {
  billType: 'in' | 'out' | 'move' | 'check'
  title: string
  noLabel: string
  timeField: ErpTimeField
  timeLabel: string
  /** Transfers and counts have none. */
  partner?: PartnerFields
  /** The warehouse by which the list filters, and whose stock a row shows. */
  queryWarehouseField: 'warehouseId' | 'fromWarehouseId'
  queryWarehouseLabel: string
  totalCountLabel: string
  settingsTitle: string
  remarkTitle: string
  itemsTitle: string
  /**
   * Decides which checks a row gets and which fields it sends: 'move' has two warehouses, 'check'
   * adds the book and the counted quantity, 'standard' has one warehouse and a count.
   */
  itemMode: GoodsMode
}

/** What a kind says unless it differs. Its texts name the work: "入库单号", "入库时间" and so on. */
const defaults = (work: string) =>
  ({
    noLabel: `${work}单号`,
    timeLabel: `${work}时间`,
    settingsTitle: `${work}设置`,
    itemsTitle: `${work}明细`,
    remarkTitle: '备注信息',
    queryWarehouseField: 'warehouseId',
    queryWarehouseLabel: '仓库',
    totalCountLabel: '合计数量',
    itemMode: 'standard',
  }) as const

/**
 * Kept apart from the list because it is also the fallback of getStockBillConfig.
 */
const otherIn: StockBillConfig = {
  ...defaults('入库'),
  billType: 'in',
  title: '其它入库',
  timeField: 'inTime',
  partner: partnerFields.supplier,
}

const configs: StockBillConfig[] = [
  otherIn,
  {
    ...defaults('出库'),
    billType: 'out',
    title: '其它出库',
    timeField: 'outTime',
    partner: partnerFields.customer,
  },
  {
    ...defaults('调拨'),
    billType: 'move',
    title: '库存调拨',
    timeField: 'moveTime',
    queryWarehouseField: 'fromWarehouseId',
    queryWarehouseLabel: '调出仓库',
    totalCountLabel: '调拨数量',
    itemMode: 'move',
  },
  {
    ...defaults('盘点'),
    billType: 'check',
    title: '库存盘点',
    timeField: 'checkTime',
    totalCountLabel: '盈亏数量',
    itemMode: 'check',
  },
]

/**
 * An unknown or missing kind gives other-in, so callers never get undefined.
 */
export const getStockBillConfig = (billType: unknown) =>
  configs.find((config) => config.billType === billType) ?? otherIn

export const stockPartnerName = ({ partner }: StockBillConfig, bill: ErpBill) =>
  (partner && bill[partner.nameField]) ?? ''

export interface StockBillForm extends DateClock {
  id: MaybeId
  no: string
  remark: string
  /** No control changes these three: they go back as they were loaded. */
  fileUrl: string
  /**
   * Stays null for a kind without a partner, whose payload then has no partner field at all.
   */
  partnerId: MaybeId
  partnerName: string
  items: GoodsRow[]
}

/**
 * Adds to the general row what stock bills need: the two warehouses of a transfer and the counted
 * quantity as editable text.
 */
function toStockRow(item: ErpBillItem): GoodsRow {
  const { fromWarehouseId, toWarehouseId } = item
  const actualCount = toEditInputValue(item.actualCount)
  const loaded = { ...toGoodsRow(item), fromWarehouseId, toWarehouseId, actualCount }
  // The book is proposed where no count was stored, and asStored comes last because it notes the
  // resulting quantity and whether it is still a proposal. A book of 8 without a count loads as
  // "8" and keeps following the book, while a stored count of 0 stays "0".
  return asStored(propose<GoodsRow>(loaded, { actualCount: toEditInputValue(item.stockCount) }))
}

/** Given an empty record, it makes the form of a new bill. */
export const mapStockBillDetailToForm = (
  config: StockBillConfig,
  bill: ErpBill,
  now: Date,
): StockBillForm => ({
  id: bill.id ?? null,
  no: bill.no ?? '',
  remark: bill.remark ?? '',
  fileUrl: bill.fileUrl ?? '',
  partnerId: (config.partner && bill[config.partner.idField]) ?? null,
  partnerName: stockPartnerName(config, bill),
  ...toDateClock(bill[config.timeField], now),
  items: toArray<ErpBillItem>(bill.items).map(toStockRow),
})

const positive = (text: string): Check<GoodsRow> => ({
  // An empty count fails here as well as 0. A malformed one such as "1.2.3" passes this test and
  // is refused by the later check of its format.
  fails: (row) => readDecimal(row.count) <= 0,
  text: () => text,
  anchor: 'count',
})

/**
 * The first check that fails gives the message, so the order counts: a row with neither product
 * nor warehouse is asked for the product. `number` starts at 1, as the user sees it.
 */
function stockRowChecks(mode: GoodsMode, number: number): Check<GoodsRow>[] {
  const inRow = (fault: string) => `第 ${number} 行${fault}`
  const product = filled<GoodsRow>('productId', () => inRow('请选择产品'))
  const warehouse = (field: WarehouseField, fault: string) => filled<GoodsRow>(field, () => inRow(fault))
  if (mode === 'move')
    return [
      product,
      warehouse('fromWarehouseId', '请选择调出仓和调入仓'),
      warehouse('toWarehouseId', '请选择调出仓和调入仓'),
      {
        // Ids may arrive as numbers or as texts: "5" and 5 are the same warehouse, which a strict
        // comparison would let through.
        fails: (row) => isSameErpId(row.fromWarehouseId, row.toWarehouseId),
        text: () => inRow('调出仓和调入仓不能相同'),
        anchor: 'toWarehouseId',
      },
      positive(inRow('调拨数量必须大于 0')),
    ]
  // A count only has to be filled in. Finding 0 pieces is a valid result, and its difference may
  // be negative, so `count` is not tested there.
  const counted =
    mode === 'check'
      ? required<GoodsRow>('actualCount', () => inRow('请填写实际数量'))
      : positive(inRow('数量必须大于 0'))
  return [product, warehouse('warehouseId', '请选择仓库'), counted]
}

/**
 * Ordered by what the user is told first: the time, the lack of rows, the gaps in each row, the
 * number formats and, for a count, repeated places. The list is built from the rows in `form`, so
 * build it anew after rows are added or removed.
 */
export const stockBillChecks = (
  { timeLabel, itemsTitle, itemMode }: StockBillConfig,
  form: StockBillForm,
): Check<StockBillForm>[] => [
  ...timeChecks(timeLabel),
  hasRows(`至少保留一条${itemsTitle}`),
  ...rowChecks(form.items, (number) => stockRowChecks(itemMode, number)),
  ...goodsNumbers(form.items, itemMode),
  ...(itemMode === 'check' ? repeatedPlace(form) : []),
]

/** @public */
export const validateStockBillForm = (config: StockBillConfig, form: StockBillForm) =>
  firstText(stockBillChecks(config, form), form)

/**
 * Quantities and prices are text in the form and go out as numbers. `count` is taken as it stands
 * in the row: with a book of 10 and 7 counted it has to be "-3" already, so a change of either
 * must have gone through withDifference. A row that was not stored yet sends a null id.
 */
const toStockItem = (mode: GoodsMode, row: GoodsRow) => ({
  id: row.id ?? null,
  productId: row.productId,
  productPrice: parseDecimal(row.productPrice),
  remark: row.remark,
  ...(mode === 'move'
    ? { fromWarehouseId: row.fromWarehouseId, toWarehouseId: row.toWarehouseId }
    : { warehouseId: row.warehouseId }),
  ...(mode === 'check' && {
    stockCount: toNumber(row.stockCount),
    actualCount: parseDecimal(row.actualCount),
  }),
  count: parseDecimal(row.count),
})

/**
 * The bill number and the partner's name stay behind in the form. The partner and the time go out
 * under the field names that the config gives, and a partner that was not chosen is sent as null.
 */
export const createStockBillPayload = (
  { partner, timeField, itemMode }: StockBillConfig,
  form: StockBillForm,
) => ({
  id: form.id,
  remark: form.remark,
  fileUrl: form.fileUrl,
  ...(partner && { [partner.idField]: form.partnerId }),
  [timeField]: toBillTime(form),
  items: form.items.map((row) => toStockItem(itemMode, row)),
})
