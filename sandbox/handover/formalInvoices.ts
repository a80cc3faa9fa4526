/*
 * Serves formal invoices for returned cars: the list of item names, the invoice of a return, the
 * application for one and the PDF itself. An application leans on the returns family for the state
 * of the return and then adds a pending, unsent row to the tenant's formalInvoices. That same
 * collection answers the lookup by return and stops a second application.
 */
import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { drawPdf } from '../files/pdf.ts'
import { FormStatus } from '../forms/family.ts'
import { sumOf } from './common.ts'
import { returns } from './returns.ts'

/**
 * One row belongs to one return through returnFormId. An application leaves invoiceNo,
 * reviewRemark and pdfUrl null.
 */
interface FormalInvoice {
  id: number
  returnFormId: number
  approvalStatus: number
  sendStatus: number
  recipientName: string
  totalAmount: number
  invoiceNo: string | null
  reviewRemark: string | null
  pdfUrl: string | null
}

const PDF_ROOT = '/invoices'
const CREATE_RIGHT = 'form:returnInvoice:create'

const invoiceItems = defineCollection<{ id: number; itemName: string }>('invoiceItems', () =>
  ['レンタカー利用料', 'ETC利用料', '燃料代', 'オプション料金'].map((itemName) => ({ itemName })),
)

/** The settled return has had its invoice; the approved one may still apply. */
const formalInvoices = defineCollection<FormalInvoice>('formalInvoices', (tenant) => [
  {
    returnFormId: 1,
    approvalStatus: FormStatus.approved,
    sendStatus: 1,
    recipientName: '株式会社青葉商事',
    totalAmount: 2860,
    invoiceNo: 'INV-0001',
    reviewRemark: null,
    pdfUrl: `${tenant.origin}${PDF_ROOT}/INV-0001.pdf`,
  },
])

export function formalInvoiceRoutes(api: Api) {
  api.get('/form/invoiceItemConfig/enabledList', CREATE_RIGHT, ({ tenant }) => ok(invoiceItems(tenant).rows))

  // A return without an invoice is an ordinary answer here: the reply is ok with null, not a
  // refusal.
  api.get('/form/returnInvoice/byReturn/:id', 'form:returnInvoice:list', ({ tenant, params }) =>
    ok(formalInvoices(tenant).rows.find((row) => row.returnFormId === Number(params.id)) ?? null),
  )

  api.post('/form/returnInvoice/apply', CREATE_RIGHT, ({ tenant, body }) => {
    const { id, status } = returns.records(tenant).require(body.returnFormId)
    // Only the approved status passes, so a return that has moved on to settled is refused as
    // well.
    if (status !== FormStatus.approved) refuse('还车登记尚未审核通过')
    // Keeps to one invoice per return, whatever approval status the existing one has.
    if (formalInvoices(tenant).rows.some((row) => row.returnFormId === id)) refuse('该还车登记已申请发票')
    const totalAmount = sumOf(body.items, 'amount')
    // Written as a negated comparison so that NaN is refused too. A missing item list sums to 0
    // and ends here as well.
    if (!(totalAmount > 0)) refuse('发票金额必须大于0')
    const invoice = formalInvoices(tenant).insert({
      returnFormId: id,
      approvalStatus: FormStatus.pending,
      sendStatus: 0,
      recipientName: String(body.recipientName ?? ''),
      totalAmount,
      invoiceNo: null,
      reviewRemark: null,
      pdfUrl: null,
    })
    return ok(invoice.id)
  })

  // The PDF is drawn on request from the name in the path, so the seeded pdfUrl needs no stored
  // file.
  api.app.get(`${PDF_ROOT}/:name{[\\w-]+\\.pdf}`, (c) =>
    c.body(drawPdf(['Mivoland', `Invoice ${c.req.param('name')}`]), 200, {
      'Content-Type': 'application/pdf',
    }),
  )
}
