/*
 * Browser tests that follow goods through the ERP pages: a product is created, ordered and
 * received in part, and a sale is delivered, paid for and undone again. In the two long tests the
 * steps build on what the earlier ones stored, so they cannot be reordered; an order, for
 * instance, has to be audited before a receipt of goods can be made against it. Request bodies are
 * checked on saving, and amounts and stock are read from the screen after the audit. The shorter
 * tests cover partly arrived orders, missing rights and list filters.
 */
import type { App } from './support/app.ts'
import {
  audit,
  billTime,
  chooseWarehouse,
  create,
  editorReady,
  firstPage,
  itemCard,
  itemInput,
  openEditor,
  pickRow,
  reverseAudit,
} from './support/erp.ts'
import { choose, input, pick, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, cards, dialog, row, tap } from './support/screen.ts'

const PRODUCT = 'LED ヘッドライト'

/**
 * Opens a new bill from its list and picks an order for it, which fills in the lines; the editor
 * stays open for the caller. `partner` is merely a text to find the order's row by, and one caller
 * passes a quantity.
 */
async function openAgainstOrder(app: App, list: string, orderField: string, partner: string) {
  await app.open(list)
  await openEditor(app, '新增')
  await picker(app, orderField).click()
  await pickRow(app, partner)
}

test('a new product is ordered, and received in part', async ({ app }) => {
  test.slow()
  await app.openAs('manager', '/pages/erp/index')
  // The product does not exist yet. A locator is looked up when it is used, so this one serves the
  // order and both receipts.
  const line = itemCard(app, PRODUCT)

  await test.step('the product', async () => {
    await button(app, '产品信息').click()
    await openEditor(app, '新增')
    // Typed key by key, so the space inside the name has to survive while it is being written. The
    // outer ones are gone once the next field has been filled.
    await input(app, '产品名称').pressSequentially(` ${PRODUCT} `)
    await input(app, '产品条码').fill('4900000000999')
    await expect(input(app, '产品名称')).toHaveValue(PRODUCT)
    await choose(app, '产品分类', '消耗部品')
    await choose(app, '产品单位', '個')
    await input(app, '采购价').fill('1.2.3')
    await button(app, '创建产品').click()
    await app.expectToast('采购价格式不正确')
    // Exponents are understood: 25e2 is 2500, the price that is sent and shown later. Leaving the
    // field is enough to clear the message, without another save.
    await input(app, '采购价').fill('25e2')
    await input(app, '采购价').blur()
    await expect(app.screen.getByText('采购价格式不正确')).toBeHidden()
    const { body, headers } = await create(app, 'product')
    expect(body).toEqual({
      ...{
        name: PRODUCT,
        barCode: '4900000000999',
        categoryId: 3,
        unitId: 2,
        status: 0,
        purchasePrice: 2500,
      },
      expiryDay: null,
      weight: null,
      salePrice: null,
      minPrice: null,
    })
    expect(headers).not.toHaveProperty('x-oper-action')
    await expect(row(app, '采购价')).toHaveText('¥2500.00')
  })

  await test.step('an order of 10, audited', async () => {
    await app.open('/pages/erp/purchase/list')
    await openEditor(app, '新增')
    await app.expectRoute('/pages/erp/purchase/edit')
    await pick(app, '供应商', '東和')
    await tap(app, '新增采购商品')
    await pickRow(app, 'バッテリー')
    // The line starts with another product on purpose. After the change the body has to hold the
    // unit and price of the new one, 2 and 2500, and nothing of the battery's.
    await tap(app, '更换产品')
    await pickRow(app, PRODUCT)
    await itemInput(line, '产品数量').fill('10')
    const { body, headers } = await create(app, 'purchase-order')
    expect(body).toEqual({
      supplierId: 1,
      orderTime: billTime,
      discountPercent: 0,
      items: [{ productId: 13, productUnitId: 2, productPrice: 2500, count: 10, taxPercent: 0 }],
    })
    expect(decodeURIComponent(headers['x-oper-action'] ?? '')).toBe('创建采购订单')
    await audit(app)
    // Ids 1 to 4 were taken, so the new order is 5. The receipt and the progress check below rely
    // on that number.
    expect((await app.lastCall('PUT */update-status')).query).toEqual({ id: '5', status: '20' })
    await expect(button(app, '编辑')).toBeHidden()
  })

  await test.step('4 are received', async () => {
    await openAgainstOrder(app, '/pages/erp/purchase/in-list', '采购订单', '東和')
    // The picker asks for status 20, the audited state, which is why the order was audited in the
    // step before.
    expect((await app.lastCall('GET /erp/purchase-order/page')).query).toEqual({
      pageNo: '1',
      pageSize: '10',
      status: '20',
      inEnable: 'true',
    })
    await itemInput(line, '数量').fill('4')
    const { body } = await create(app, 'purchase-in')
    const item = { orderItemId: 5001, warehouseId: 1, productId: 13, productUnitId: 2, productPrice: 2500 }
    expect(body).toEqual({
      id: null,
      accountId: 1,
      inTime: billTime,
      orderId: 5,
      discountPercent: 100,
      otherPrice: 0,
      fileUrl: '',
      remark: '',
      items: [{ id: null, ...item, count: 4, taxPercent: 0, remark: '' }],
    })
    await audit(app)
    // 4 × 2500 = 10000. A `discountPercent` of 100 on a receipt leaves the amount whole.
    await expect(row(app, '单据金额')).toHaveText('¥10000.00')
    await app.open('/pages/erp/stock/list')
    await expect(cards(app, PRODUCT)).toContainText('成田 部品倉庫4.00 個')
  })

  await test.step('the order is partly done, and no more than 6 can follow', async () => {
    await app.open('/pages/erp/purchase/detail?id=5')
    await expect(row(app, '入库进度')).toHaveText('部分完成')
    await openAgainstOrder(app, '/pages/erp/purchase/in-list', '采购订单', '東和')
    // What is still open is proposed: 10 - 4 = 6.
    await expect(itemInput(line, '数量')).toHaveValue('6')
    await itemInput(line, '数量').fill('6.5')
    // Picking the same order again must not reset the typed 6.5, or the refusal below would not
    // come.
    await picker(app, '采购订单').click()
    await pickRow(app, '東和')
    await expect(line).toContainText('可入库 6.00')
    await button(app, '创建采购入库').click()
    await app.expectToast('第 1 行入库数量不能超过可入库数量')
  })
})

test('a sale is changed, delivered and paid for, and then undone step by step', async ({ app }) => {
  test.slow()
  const line = itemCard(app, 'ワイパーブレード')
  await app.openAs('manager', '/pages/erp/index')
  await expect(app.screen.getByText('共 9 项')).toBeVisible()
  await button(app, /^销售订单 1/).click()
  await expect(cards(app)).toHaveCount(1)
  await cards(app).getByRole('button').click()

  await openEditor(app, '编辑')
  await itemInput(itemCard(app, 'ブレーキパッド'), '产品数量').fill('3')
  await button(app, '更换产品').click()
  await dialog(app).getByRole('searchbox').fill('ワイパー')
  await button(dialog(app), '搜索').click()
  await pickRow(app, 'ワイパーブレード')
  await choose(app, '销售员', '高橋')
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/sale/detail')
  expect((await app.lastCall('PUT /erp/sale-order/update')).body).toMatchObject({
    id: 1,
    customerId: 2,
    saleUserId: 7,
    items: [{ id: 1001, productId: 3, productUnitId: 1, productPrice: 8100, count: 3 }],
  })
  // 8100 × 3 = 24300, the amount by which the delivery is found again when it is paid for.
  await expect(row(app, '单据金额')).toHaveText('¥24300.00')
  await audit(app)

  await button(app, '返回').click()
  // The way back leads to the list that held this one order. It is empty after the audit, and the
  // total on the front page falls from 9 to 8.
  await expect(app.screen.getByText('暂无数据')).toBeVisible()
  await button(app, '返回').click()
  await expect(app.screen.getByText('共 8 项')).toBeVisible()

  await openAgainstOrder(app, '/pages/erp/sale/out-list', '销售订单', '品川ハイヤー')
  await expect(line).toContainText('库存 10.00 · 可出库 3.00')
  const { body } = await create(app, 'sale-out')
  // The salesperson was chosen on the order and is not entered here, so the 7 has to come from
  // there.
  expect(body).toMatchObject({ orderId: 1, saleUserId: 7, outTime: billTime, items: [{ count: 3 }] })
  await audit(app)
  await expect(cards(app)).toContainText('库存 7.00')

  await app.open('/pages/erp/finance/receipt/edit')
  await editorReady(app)
  await button(app, '销售出库单').click()
  await pickRow(app, '¥24300.00')
  const receipt = await create(app, 'finance-receipt')
  // Nobody types an amount: the full 24300 of the delivery is proposed, and it is sent as a
  // number.
  expect(receipt.body).toMatchObject({ customerId: 2, items: [{ bizId: 4, receiptPrice: 24_300 }] })
  await audit(app)
  // The receipt is undone first and the delivery after it. That brings the 3 pieces back: 7 + 3 =
  // 10.
  await reverseAudit(app)

  await app.open('/pages/erp/sale/out-detail?id=4')
  await reverseAudit(app)
  await expect(cards(app)).toContainText('库存 10.00')
  await expect(button(app, '编辑')).toBeVisible()

  // The server keeps an order audited once goods have moved against it.
  await app.open('/pages/erp/sale/detail?id=2')
  await button(app, '反审核').click()
  await answerDialog(app, '确定')
  await app.expectToast('订单已有出入库记录，不能反审核')
  await expect(row(app, '审核状态')).toHaveText('已审核')
})

test('of two products only one has arrived', async ({ app, office }) => {
  // Gives order 4 two lines, with ids 4003 and 4005. Their counts add up to 6 + 6 = 12, the text
  // by which the order is picked below.
  const items = [3, 5].map((productId) => ({ id: 4000 + productId, productId, productPrice: 100, count: 6 }))
  await office.patch('erp-purchase-order', 4, { items })
  await app.signIn('clerk')
  await openAgainstOrder(app, '/pages/erp/purchase/in-list', '采购订单', '12.00')
  const wiper = itemCard(app, 'ワイパーブレード')
  await expect(wiper).toContainText('库存 10.00')
  // The line comes with a warehouse that has 10. Another warehouse must bring its own stock, here
  // 0.
  await chooseWarehouse(app, wiper, '札幌')
  await expect(wiper).toContainText('库存 0.00')
  // An emptied count leaves the line out of the receipt. The array below has one entry, so a pad
  // sent along would fail the match.
  await itemInput(itemCard(app, 'ブレーキパッド'), '数量').fill('')
  const { body } = await create(app, 'purchase-in')
  expect(body.items).toMatchObject([{ orderItemId: 4003, warehouseId: 3, count: 6 }])
})

test('a stored receipt of goods is changed without the right to read its order', async ({ app, office }) => {
  // Neither right covers purchase orders, so loading and saving the receipt must not depend on
  // reading one.
  await office.setRights('clerk', { permissions: ['erp:purchase-in:query', 'erp:purchase-in:update'] })
  await app.openAs('clerk', '/pages/erp/purchase/in-edit?id=1')
  await input(app, '单据备注').fill('検品済み')
  await button(app, '保存修改').click()
  await app.expectToast('保存成功')
})

test('a list starts from its route, and each filter asks for page 1 again', async ({ app }) => {
  // Reads the latest request when called, so wait for the list to show its new result first.
  const asked = async () => (await app.lastCall('GET /erp/purchase-in/page')).query
  await app.openAs('clerk', '/pages/erp/purchase/in-list?status=20&supplierId=99&no=CGRK')
  expect(await asked()).toEqual({ ...firstPage, no: 'CGRK', status: '20', supplierId: '99' })
  await expect(button(app, '已审核')).toHaveAttribute('aria-pressed', 'true')

  await button(app, '清空').click()
  // The status filter survives 清空, which leaves 2 audited receipts. Taking it off gives 3, one
  // supplier 2, and the number 1.
  await expect(app.screen.getByText('共 2 条采购入库')).toBeVisible()
  await button(app, '全部').click()
  await expect(cards(app)).toHaveCount(3)
  await button(app, '全部供应商').click()
  await dialog(app).getByRole('option', { name: '北総' }).click()
  await expect(cards(app)).toHaveCount(2)
  await app.screen.getByRole('searchbox', { name: '搜索采购入库单号' }).fill('0002 ')
  await button(app, '搜索').click()
  await expect(cards(app)).toHaveCount(1)
  // The blank typed after 0002 is not sent, and neither is the status that was taken off.
  expect(await asked()).toEqual({ ...firstPage, no: '0002', supplierId: '2' })

  await app.open('/pages/erp/sale/out-list?status=10')
  await expect(cards(app)).toHaveCount(3)
})
