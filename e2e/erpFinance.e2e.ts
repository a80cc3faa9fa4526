/*
 * Covers payments to suppliers and receipts from customers in the ERP pages, where documents are
 * settled in part, in full or not at all. Each flow picks a source document, saves an entry
 * against it and checks both the request body and the figures shown afterwards. Auditing an entry,
 * or reversing that, is followed by a look at what the source document counts as paid.
 */
import type { App } from './support/app.ts'
import {
  audit,
  billTime,
  create,
  editorReady,
  firstPage,
  itemInput,
  openEditor,
  pickRow,
  reverseAudit,
} from './support/erp.ts'
import { input, pick, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, cards, dialog, row, tap } from './support/screen.ts'

async function settle(app: App, sourceButton: string, text: string) {
  await button(app, sourceButton).click()
  await pickRow(app, text)
}

test('a purchase is paid in part, and the next payment proposes the rest', async ({ app }) => {
  test.slow()
  // Locators are resolved at each use, so this one serves both the first editor and the one opened
  // later.
  const amount = input(app, '本次付款').last()
  await app.openAs('manager', '/pages/erp/finance/payment/list')
  await openEditor(app, '新增')
  // This one has nothing left to pay, so picking it only brings up a notice.
  await settle(app, '采购入库单', '関東オイル販売')
  await app.expectToast(/^采购入库“CGRK\d+”已结清，无需继续付款$/)
  await settle(app, '采购入库单', '北総')
  await expect(picker(app, '供应商')).toHaveText('北総タイヤ商会')
  // The proposal is the whole sum, as nothing has been paid yet.
  await expect(amount).toHaveValue('132000')

  await amount.fill('1.2.3')
  await button(app, '创建付款单').click()
  await app.expectToast('本次付款格式不正确')
  await amount.clear()
  // Typed key by key, the amount passes through the unfinished '32000.', which the field has to
  // accept on the way to 32000.1.
  await amount.pressSequentially('32000.1')
  await expect(input(app, '本次付款合计')).toHaveValue('¥32000.10')
  const { body, headers } = await create(app, 'finance-payment')
  // Ids are null because nothing is stored yet, and paidPrice is what had been paid before this
  // payment, here 0.
  expect(body).toEqual({
    ...{ id: null, financeUserId: null, accountId: 1, supplierId: 2 },
    ...{ paymentTime: billTime, discountPrice: 0, remark: '' },
    items: [{ id: null, bizType: 11, bizId: 2, paidPrice: 0, paymentPrice: 32_000.1, remark: '' }],
  })
  // Header values cannot carry these characters directly, so the action name travels
  // percent-encoded.
  expect(decodeURIComponent(headers['x-oper-action'] ?? '')).toBe('创建付款单')
  await expect(cards(app)).toContainText('采购入库')
  await audit(app)

  await button(app, '返回').click()
  await openEditor(app, '新增')
  await settle(app, '采购入库单', '北総')
  // 132000 less the audited 32000.1 leaves 99999.9, and the new item reports the earlier part as
  // paidPrice.
  await expect(amount).toHaveValue('99999.9')
  expect((await create(app, 'finance-payment')).body.items).toMatchObject([{ paidPrice: 32_000.1 }])
})

test('a delivery is paid for, and owed again once that audit is reversed', async ({ app, office }) => {
  test.slow()
  // Opens the delivery anew on every call, so the figure comes from a fresh read and not from a
  // page left open.
  const received = async () => {
    await app.open('/pages/erp/sale/out-detail?id=1')
    return row(app, '已收金额')
  }
  await office.call('manager', 'PUT /erp/sale-out/update-status?id=1&status=20')
  await app.openAs('manager', '/pages/erp/finance/receipt/edit')
  await editorReady(app)
  await settle(app, '销售出库单', '¥13500.00')
  await input(app, '优惠金额').fill('500')
  const { body } = await create(app, 'finance-receipt')
  expect(body).toMatchObject({ customerId: 1, receiptTime: billTime, discountPrice: 500 })
  expect(body.items).toEqual([
    { id: null, bizType: 21, bizId: 1, receiptedPrice: 0, receiptPrice: 13_500, remark: '' },
  ])
  await audit(app)
  // The discount lowers the money received, 13500 - 500 = 13000, yet the delivery counts as
  // settled for the full 13500.
  await expect(row(app, '实收金额')).toHaveText('¥13000.00')
  await expect(await received()).toHaveText('¥13500.00')

  // Relies on the receipt created above having been given id 3.
  await app.open('/pages/erp/finance/receipt/detail?id=3')
  await reverseAudit(app)
  expect((await app.lastCall('PUT /erp/finance-receipt/update-status')).query).toEqual({
    id: '3',
    status: '10',
  })
  // Reversing the audit takes the whole 13500 back off the delivery, discount included.
  await expect(await received()).toHaveText('¥0.00')
})

test('a payment keeps to one supplier, and takes a return beside its purchase', async ({ app }) => {
  await app.openAs('clerk', '/pages/erp/finance/payment/detail?id=1')
  await openEditor(app, '编辑')
  // With an item already chosen, the supplier cannot be switched, and the picker keeps its old
  // value.
  await pick(app, '供应商', '東和')
  await app.expectToast('已选择付款项，如需切换供应商请先清空明细')
  await expect(picker(app, '供应商')).toHaveText('北総タイヤ商会')

  await button(app, '采购入库单').click()
  // The list has to be widened to all suppliers before another one can be found in it.
  await tap(dialog(app), '全部供应商')
  await dialog(app).getByRole('option', { name: '関東オイル販売' }).click()
  // Waits until the filter has taken hold, so that the pick does not land in the old list.
  await expect(dialog(app).getByRole('article')).toHaveCount(1)
  await pickRow(app, '関東オイル販売')
  await app.expectToast('付款单只能选择同一个供应商')
  await settle(app, '采购退货单', '北総')
  expect((await app.lastCall('/erp/purchase-return/page')).query).toEqual({ ...firstPage, status: '20' })

  // The note belongs to the return's own item, found by the prefix of its number, and must not
  // show on the purchase.
  await itemInput(app.screen.getByRole('group', { name: /^CGTH/ }), '备注').fill('返品分')
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/finance/payment/detail')
  await expect(cards(app)).toHaveText([/采购入库¥50000.00/, /采购退货¥11000.00.*返品分/])
  // The stored item keeps its id while the added return goes out with null. The business type
  // tells them apart: 11 for the purchase, 12 for the return.
  expect((await app.lastCall('PUT /erp/finance-payment/update')).body).toMatchObject({
    id: 1,
    items: [
      { id: 1001, bizType: 11 },
      { id: null, bizType: 12 },
    ],
  })
})
