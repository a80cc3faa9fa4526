import { expect, test } from 'vitest'
import { firstFailure } from '@/domain/checks'
import {
  buildApplication,
  getFormalInvoiceRecipientName,
  getFormalInvoiceStatusLabel,
  getInvoicePdfUrl,
  invoiceChecks,
  splitTax,
  type InvoiceEntry,
} from './formalInvoice'

const item = (amount: string, itemConfigId = '2') => ({ itemConfigId, description: 'ETC', amount })
const entry = (fields: Partial<InvoiceEntry>): InvoiceEntry => ({
  returnFormId: '7',
  recipientName: ' ',
  items: [item('0110')],
  ...fields,
})

test.each([
  [[''], 0, 0],
  [['110'], 10, 100],
  [['100'], 9, 91],
  [['10'], 0, 10],
  [['1', '10'], 1, 10],
])('%j holds a tax of %i on %i', (amounts, taxAmount, subtotalAmount) => {
  const totalAmount = taxAmount + subtotalAmount
  expect(splitTax(amounts.map((amount) => item(amount)))).toEqual({ taxAmount, subtotalAmount, totalAmount })
})

test.each<[Partial<InvoiceEntry>, string | undefined]>([
  [{}, undefined],
  [{ returnFormId: '', items: [] }, '还车登记不存在'],
  [{ items: [] }, '请至少填写一条项目'],
  [{ items: [item('', ''), item('0')] }, '项目名称不能为空'],
  [{ items: [item('0'), item('5', '')] }, '项目金额必须大于0'],
])('the first fault of %j is %s', (fields, text) => {
  expect(firstFailure(invoiceChecks(entry(fields)), entry(fields))?.text).toBe(text)
})

test('ids and amounts go out as numbers', () => {
  expect(buildApplication(entry({}))).toEqual({
    returnFormId: 7,
    recipientName: '',
    items: [{ itemConfigId: 2, description: 'ETC', amount: 110 }],
  })
})

test.each([
  [{ customerName: 'Kim', customerContact: '090' }, 'Kim'],
  [{ customerName: '', customerContact: '090' }, '090'],
  [null, 'Lee'],
])('the order %j proposes the recipient %s', (order, name) => {
  expect(getFormalInvoiceRecipientName(order, { customerName: 'Lee' })).toBe(name)
})

test.each([
  [0, 1, '待审核', ''],
  ['3', 1, '已拒绝', ''],
  [2, '2', '已通过，发送失败', 'a.pdf'],
  ['2', 1, '已通过，已发送', 'a.pdf'],
  [2, null, '已通过', 'a.pdf'],
  [1, 1, '未生成', ''],
  [undefined, 1, '未生成', ''],
])('approval %j with sending %j reads %s', (approvalStatus, sendStatus, label, pdfUrl) => {
  const invoice = { approvalStatus, sendStatus, pdfUrl: ' a.pdf ' }
  expect([getFormalInvoiceStatusLabel(invoice), getInvoicePdfUrl(invoice)]).toEqual([label, pdfUrl])
})
