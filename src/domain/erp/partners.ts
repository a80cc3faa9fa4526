import { tr } from '@/locales'
import type { ErpBill } from './records'

export type PartnerType = 'supplier' | 'customer'

/** The other party of a bill. */
export interface PartnerFields {
  type: PartnerType
  idField: `${PartnerType}Id`
  nameField: `${PartnerType}Name`
  label: string
}

/** With Chinese labels, for the messages that stay Chinese in every language. */
export const partnerFields: Record<PartnerType, PartnerFields> = {
  supplier: { type: 'supplier', idField: 'supplierId', nameField: 'supplierName', label: '供应商' },
  customer: { type: 'customer', idField: 'customerId', nameField: 'customerName', label: '客户' },
}

/** A partner with its texts in the user's language. */
export interface Partner extends PartnerFields {
  chooseText: string
  allText: string
  searchText: string
  noOptionsText: string
  missingText: string
}

export const supplier = (): Partner => ({
  ...partnerFields.supplier,
  label: tr('供应商'),
  chooseText: tr('请选择供应商'),
  allText: tr('全部供应商'),
  searchText: tr('搜索供应商'),
  noOptionsText: tr('暂无可选供应商'),
  missingText: tr('未设置供应商'),
})

export const customer = (): Partner => ({
  ...partnerFields.customer,
  label: tr('客户'),
  chooseText: tr('请选择客户'),
  allText: tr('全部客户'),
  searchText: tr('搜索客户'),
  noOptionsText: tr('暂无可选客户'),
  missingText: tr('未设置客户'),
})

/** With its texts. */
export const partnerOf = (type: PartnerType) => (type === 'supplier' ? supplier() : customer())

export const partnerName = (partner: Partner, bill: ErpBill) => bill[partner.nameField] || partner.missingText
