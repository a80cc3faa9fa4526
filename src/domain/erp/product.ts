/*
 * Formats a product for display and carries it through its edit form. `toProductForm` turns the
 * record into texts, `productChecks` judges them, and `buildProductPayload` parses them back into
 * numbers. The display helpers work on the record itself and put a fallback where a value is
 * missing.
 */
import { filled, type Check } from '@/domain/checks'
import { isBlank, toNumber, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { decimal } from './checks'
import { parseDecimal } from './decimal'
import { formatCount, formatCurrency, type ErpInfoItem, type ErpTag } from './display'
import { toEditInputValue } from './erpBillEdit'
import type { ErpProduct } from './records'

/**
 * The comparison is strict: the number 0 is enabled, null or undefined is unknown, and anything
 * else, even the text '0', shows as disabled.
 */
export function productTag(status: unknown): ErpTag {
  if (status == null) return { label: tr('未知'), type: 'info' }
  return status === 0 ? { label: tr('启用'), type: 'success' } : { label: tr('停用'), type: 'warning' }
}

export const productPrices = (product: ErpProduct): ErpInfoItem[] => [
  { label: tr('采购价'), value: formatCurrency(product.purchasePrice) },
  { label: tr('销售价'), value: formatCurrency(product.salePrice) },
  { label: tr('最低价'), value: formatCurrency(product.minPrice) },
]

/**
 * `||` lets an empty name fall back as well as a missing one.
 */
export const categoryAndUnit = (product: ErpProduct) =>
  `${product.categoryName || tr('未分类')} · ${product.unitName || tr('未设置单位')}`

export const formatExpiry = (days?: number | null) => (isBlank(days) ? '-' : `${days}${tr(' 天')}`)

export const formatWeight = (weight?: number | null) => (isBlank(weight) ? '-' : `${formatCount(weight)} kg`)

/**
 * The form holds these as text, so a half-typed number survives until it is parsed. A name added
 * here also needs its line in the form, the checks and the payload.
 */
type NumberName = 'expiryDay' | 'weight' | 'purchasePrice' | 'salePrice' | 'minPrice'

export interface ProductForm extends Record<NumberName | 'name' | 'barCode' | 'standard' | 'remark', string> {
  id: MaybeId
  categoryId: MaybeId
  unitId: MaybeId
  status: number
}

/** Given an empty record, it makes the form of a new product. */
export const toProductForm = (product: ErpProduct): ProductForm => ({
  id: product.id ?? null,
  name: product.name ?? '',
  barCode: product.barCode ?? '',
  categoryId: product.categoryId ?? null,
  unitId: product.unitId ?? null,
  status: toNumber(product.status),
  standard: product.standard ?? '',
  expiryDay: toEditInputValue(product.expiryDay),
  weight: toEditInputValue(product.weight),
  purchasePrice: toEditInputValue(product.purchasePrice),
  salePrice: toEditInputValue(product.salePrice),
  minPrice: toEditInputValue(product.minPrice),
  remark: product.remark ?? '',
})

/**
 * The first four must be filled in; the numbers are checked for their format, and the shelf life
 * must also be whole.
 */
export const productChecks = (): Check<ProductForm>[] => [
  filled('name', () => tr('请输入产品名称')),
  filled('barCode', () => tr('请输入产品条码')),
  filled('categoryId', () => tr('请选择产品分类')),
  filled('unitId', () => tr('请选择产品单位')),
  decimal('expiryDay', tr('保质期'), { integer: true }),
  decimal('weight', tr('重量')),
  decimal('purchasePrice', tr('采购价')),
  decimal('salePrice', tr('销售价')),
  decimal('minPrice', tr('最低价')),
]

/**
 * The test is on the text, so '0' is sent as 0 and '' as null. Parsing '' directly would turn a
 * price that nobody set into a price of 0.
 */
const numberOrNull = (text: string) => (text ? parseDecimal(text) : null)

/** An empty number goes as null, and an empty text is left out. */
export const buildProductPayload = (form: ProductForm) => ({
  id: form.id ?? undefined,
  name: form.name,
  barCode: form.barCode,
  categoryId: form.categoryId,
  unitId: form.unitId,
  status: form.status,
  standard: form.standard || undefined,
  expiryDay: numberOrNull(form.expiryDay),
  weight: numberOrNull(form.weight),
  purchasePrice: numberOrNull(form.purchasePrice),
  salePrice: numberOrNull(form.salePrice),
  minPrice: numberOrNull(form.minPrice),
  remark: form.remark || undefined,
})
