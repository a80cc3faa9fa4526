export interface FormalInvoiceItem {
  itemConfigId: number
  description: string
  /** Whole yen, consumption tax included. */
  amount: number
}

export interface FormalInvoiceApplication {
  returnFormId: number
  recipientName: string
  items: FormalInvoiceItem[]
}

/** The tax invoice of a return record, which the server reviews, numbers and sends. */
export interface FormalInvoice {
  /** 0 pending, 2 approved, 3 rejected. */
  approvalStatus?: number | null
  /** 1 sent, 2 failed. */
  sendStatus?: number | null
  recipientName?: string | null
  totalAmount?: number | null
  invoiceNo?: string | null
  reviewRemark?: string | null
  pdfUrl?: string | null
}

export interface InvoiceItemConfig {
  id: number
  itemName: string
}
