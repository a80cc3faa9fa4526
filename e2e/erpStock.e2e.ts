/*
 * Browser tests of stock counts, transfers, other-out bills, parts issued for repairs, and the
 * stock ledger, driven through the pages and checked against the request bodies. Much of it turns
 * on the book count: the stock that `/erp/stock/get` reports for a product in a warehouse, from
 * which the counted number is subtracted. Tests hold, fail or outdate that lookup to force a
 * certain order of events, and then save. Several share the same stored figures, such as 10 wiper
 * blades in 成田, or count 1 with a book of 40 and 42 counted, so changing those breaks many
 * expectations at once.
 */
import {
  addProduct,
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
} from './support/erp.ts'
import { answer, input, pick, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, cards, dialog, row } from './support/screen.ts'

const WIPER = 'ワイパーブレード'

test('a count of 7 against a book of 10, then a transfer, show in the ledger and its records', async ({
  app,
}) => {
  // `test.slow` triples the time limit. The three steps cannot be reordered: the count leaves 7 in
  // 成田, the transfer takes 2 of them, and the ledger shows both.
  test.slow()
  await app.openAs('manager', '/pages/erp/index')
  // What the bodies of the count and the transfer have in common, for the line and for the bill.
  // With `toEqual` an unexpected extra field fails too.
  const wiper = { id: null, productId: 3, productPrice: 1200, remark: '' }
  const blank = { id: null, remark: '', fileUrl: '' }

  await test.step('the count', async () => {
    await button(app, '库存盘点').click()
    await openEditor(app, '新增')
    const line = await addProduct(app, WIPER)
    // A book count needs a warehouse as well as a product, so nothing may have been looked up yet.
    expect(app.calls('/erp/stock/get')).toEqual([])
    // The book is 0 in 羽田 and 10 in 成田. Going through both shows that a counted number nobody has
    // typed follows the book of the chosen warehouse.
    await chooseWarehouse(app, line, '羽田')
    await expect(itemInput(line, '实际数量')).toHaveValue('0')
    await chooseWarehouse(app, line, '成田')
    await expect(itemInput(line, '实际数量')).toHaveValue('10')
    await itemInput(line, '实际数量').fill('7')
    // Counted minus book: 7 - 10 = -3.
    await expect(itemInput(line, '盈亏数量')).toHaveValue('-3')
    const { body, headers } = await create(app, 'stock-check')
    expect(body).toEqual({
      ...blank,
      checkTime: billTime,
      items: [{ ...wiper, warehouseId: 1, stockCount: 10, actualCount: 7, count: -3 }],
    })
    // The page name travels percent-encoded, as Chinese characters cannot stand in a header as
    // they are.
    expect(decodeURIComponent(headers['x-oper-page'] ?? '')).toBe('App库存盘点编辑')
    await audit(app)
    await expect(cards(app)).toContainText(/差异 -3.00 本.*仓库 成田 部品倉庫.*账面 10.00 · 实盘 7.00/)
  })

  await test.step('the transfer', async () => {
    await app.open('/pages/erp/stock/bill-edit?billType=move')
    await editorReady(app)
    const line = await addProduct(app, WIPER)
    await chooseWarehouse(app, line, '成田', '调出仓')
    // The audit of the count has reached the stock: 10 - 3 = 7.
    await expect(line).toContainText('库存 7.00')
    // Remembered so that the comparison after creation can show that choosing the receiving
    // warehouse looks up no stock. Only the sending side needs one.
    const lookups = app.calls('/erp/stock/get').length
    // The picker lets the same warehouse stand on both sides. The refusal comes when the bill is
    // created.
    await chooseWarehouse(app, line, '成田', '调入仓')
    await button(app, '创建库存调拨').click()
    await app.expectToast('第 1 行调出仓和调入仓不能相同')
    await chooseWarehouse(app, line, '札幌', '调入仓')
    await itemInput(line, '数量').fill('2')
    const { body } = await create(app, 'stock-move')
    expect(body).toEqual({
      ...blank,
      moveTime: billTime,
      items: [{ ...wiper, fromWarehouseId: 1, toWarehouseId: 3, count: 2 }],
    })
    expect(app.calls('/erp/stock/get')).toHaveLength(lookups)
    await audit(app)
    await expect(cards(app)).toContainText('调出 成田 部品倉庫 → 调入 札幌 倉庫')
  })

  await test.step('the ledger and the records of one of its rows', async () => {
    await app.open('/pages/erp/stock/list')
    await button(app, '请选择产品').click()
    await pickRow(app, WIPER)
    // 7 - 2 = 5 are left in 成田 and 2 have arrived in 札幌. The array also checks the number and
    // order of the cards.
    await expect(cards(app)).toHaveText([/成田.*5.00 本.*偏低/, /札幌.*2.00 本/])
    await button(cards(app, '成田'), '查看流水').click()
    // Newest first, and adding up to the stock on the card: 10 - 3 - 2 = 5.
    await expect(cards(app)).toHaveText([
      /-2.00 本调拨出库.*总库存 5.00/,
      /-3.00 本盘亏出库/,
      /\+10.00 本其它入库/,
    ])
    await expect(button(app, WIPER)).toBeVisible()
    // The product's name came along from the stock list, so it is shown without fetching the
    // product.
    expect(app.calls('/erp/product/get')).toEqual([])

    await button(app, '盘亏出库').click()
    // Takes away the product and leaves the kind of record and the warehouse, which is why the
    // query below has no `productId` and a second product's record appears.
    await button(app, '清空').click()
    await expect(cards(app)).toHaveCount(2)
    const { query } = await app.lastCall('/erp/stock-record/page')
    expect(query).toEqual({ ...firstPage, bizType: '42', warehouseId: '1' })
  })
})

test('a book count that comes late does not land on the row that has taken its place', async ({ app }) => {
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check')
  await editorReady(app)
  // The awaits run from left to right, so the wiper is row 1 and the pad row 2. Deleting the wiper
  // moves the pad up into its place.
  const [wiper, pad] = [await addProduct(app, WIPER), await addProduct(app, 'ブレーキパッド')]
  // With `times: 1` only the wiper's lookup is held. The pad's goes through and gives 8 while the
  // older one is still out.
  const lookup = await app.hold('/erp/stock/get', { times: 1 })
  await chooseWarehouse(app, wiper, '成田')
  await button(wiper, '删除').click()
  await chooseWarehouse(app, pad, '成田')
  await expect(pad).toContainText('库存 8.00')
  // Set up before the release, because a response that comes before `waitForResponse` is called
  // would be missed.
  const lateReply = app.page.waitForResponse(/stock\/get\?productId=3/)
  lookup.release()
  await lateReply
  const { body } = await create(app, 'stock-check')
  // Had the late 10 landed on the pad, the book would be 10 here. The untyped count follows its
  // own book of 8, so the difference is 0.
  expect(body.items).toMatchObject([{ productId: 5, stockCount: 8, actualCount: 8, count: 0 }])
})

test('a book that arrives under the finger gives way to what is typed', async ({ app, page }) => {
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check')
  await editorReady(app)
  const line = await addProduct(app, WIPER)
  const book = await app.hold('/erp/stock/get', { times: 1 })
  await chooseWarehouse(app, line, '成田')
  // Puts the cursor into the field before the book arrives, so the 10 is filled in while the field
  // has the focus.
  await itemInput(line, '实际数量').click()
  book.release()
  await expect(itemInput(line, '实际数量')).toHaveValue('10')
  // Unlike `fill`, typing does not empty the field first. The 8 has to replace the 10 and give 8 -
  // 10 = -2; added behind it, it would make 108 and a difference of 98.
  await page.keyboard.type('8')
  await expect(itemInput(line, '盈亏数量')).toHaveValue('-2')
})

test('a count is not sent against a book that was refused or has not been seen', async ({ app }) => {
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check')
  await editorReady(app)
  const line = await addProduct(app, WIPER)
  // The choice of the warehouse and the first click on 创建 have to use up all three refusals, so
  // that the second click is the one that gets the book.
  await app.fail('/erp/stock/get', { status: 403 }, { times: 3 })
  await chooseWarehouse(app, line, '成田')
  await itemInput(line, '实际数量').fill('7')
  await button(app, '创建库存盘点').click()
  await app.expectToast('第 1 行尚未获取到账面库存，请稍后再试')
  // The book that arrives only now is one that nobody has seen.
  await button(app, '创建库存盘点').click()
  await app.expectToast('账面库存已更新，请核对盈亏数量后再提交')
  expect(app.calls('POST /erp/*')).toEqual([])

  // The typed 7 outlives the arrival of the book, and the difference is worked out from it: 7 - 10
  // = -3. Now that it has been on screen, the next attempt goes through.
  await expect(itemInput(line, '盈亏数量')).toHaveValue('-3')
  const { body } = await create(app, 'stock-check')
  expect(body.items).toMatchObject([{ stockCount: 10, actualCount: 7, count: -3 }])
})

test('an uncounted row is no surplus in another warehouse, whose book arrives only with the save', async ({
  app,
}) => {
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check')
  await editorReady(app)
  const line = await addProduct(app, WIPER)
  await chooseWarehouse(app, line, '成田')
  await expect(itemInput(line, '实际数量')).toHaveValue('10')
  // The 10 in the field is 成田's book, not a count. With this lookup failing, the row has no book
  // for 羽田 until the save fetches one, and a 10 left standing would then be sent as a surplus of
  // 10 against a book of 0.
  await app.fail('/erp/stock/get', 'abort', { times: 1 })
  await chooseWarehouse(app, line, '羽田')
  await app.settle()
  await button(app, '创建库存盘点').click()
  await app.expectToast('账面库存已更新，请核对盈亏数量后再提交')
  const { body } = await create(app, 'stock-check')
  expect(body.items).toMatchObject([{ warehouseId: 2, stockCount: 0, actualCount: 0, count: 0 }])
})

test('a stored count says that the stock has moved since, and stays as it is', async ({ app, office }) => {
  const bill = '?billType=check&id=1'
  // The stored count found 42 against 40, a difference of 2. After 5 have left the book is 35, and
  // an audit adds the stored 2, which gives 37 and not the 42 that were counted.
  const note = app.screen.getByText('盘点后账面已变为 35.00，审核后为 37.00')
  await app.openAs('clerk', `/pages/erp/stock/bill-detail${bill}`)
  await expect(cards(app)).toContainText('账面 40.00 · 实盘 42.00')
  // The note would also be hidden while the lookup is still under way, so let the page come to
  // rest first.
  await app.settle()
  await expect(note).toBeHidden()
  await office.call('manager', 'PUT /erp/stock-out/update-status?id=1&status=20')
  await openEditor(app, '编辑')
  await expect(note).toBeVisible()
  // Only a remark is changed, so the stored 40, 42 and 2 have to be sent back unaltered although
  // the book is 35 by now.
  await itemInput(itemCard(app, 'ウォッシャー液'), '明细备注').fill('棚 B')
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/stock/bill-detail')
  await expect(note).toBeVisible()
  const { body } = await app.lastCall('PUT /erp/stock-check/update')
  expect(body.items).toMatchObject([{ stockCount: 40, actualCount: 42, count: 2, remark: '棚 B' }])
})

test('a stored count is counted again against the stock as it is now', async ({ app, office }) => {
  const line = itemCard(app, 'ウォッシャー液')
  const [counted, difference] = [itemInput(line, '实际数量'), itemInput(line, '盈亏数量')]
  const offer = button(line, '按现有库存盘点')
  // Audited before the editor opens, so the stored book of 40 is already out of date: the stock is
  // 35.
  await office.call('manager', 'PUT /erp/stock-out/update-status?id=1&status=20')
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check&id=1')
  await counted.fill('35')
  // Still measured against the stored book: 35 - 40 = -5. Taking over the present stock is left to
  // the button.
  await expect(difference).toHaveValue('-5')
  await app.settle()
  // What leaves the shelf after it was counted is no part of that count.
  await office.patch('erpStockRecords', 1, { productId: 7, warehouseId: 1, count: -3 })
  await app.hide()
  await app.show()
  // Takes the book of 35 that held when the number was typed, so 35 - 35 = 0. Against the newer 32
  // the same count would show a surplus of 3.
  await offer.click()
  await expect(difference).toHaveValue('0')

  // Nor does that count say anything about the stock as it is now.
  await expect(line).toContainText('已变为 32.00')
  // This click moves on to the 32. The 35 was counted before those 3 left, so the field is emptied
  // and saving is refused until a new number is typed.
  await offer.click()
  await expect(counted).toHaveValue('')
  await button(app, '保存修改').click()
  await app.expectToast('第 1 行请填写实际数量')
  await counted.fill('32')
  await button(app, '保存修改').click()
  await app.expectToast('保存成功')
  const { body } = await app.lastCall('PUT /erp/stock-check/update')
  expect(body.items).toMatchObject([{ stockCount: 32, actualCount: 32, count: 0 }])
})

test('a corrected count that is saved at once waits for the word that the stock has moved', async ({
  app,
  office,
}) => {
  const line = itemCard(app, 'ウォッシャー液')
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check&id=1')
  await expect(itemInput(line, '实际数量')).toHaveValue('42')
  // Lets the page come to rest before the stock moves, so that it knows nothing of the move when
  // the count is corrected.
  await app.settle()
  await office.call('manager', 'PUT /erp/stock-out/update-status?id=1&status=20')
  // Keeps the new book of 35 away until the save has been clicked. The save must wait for it and
  // then stop, because it differs from the 40 on screen.
  const book = await app.hold('/erp/stock/get')
  await itemInput(line, '实际数量').fill('35')
  await button(app, '保存修改').click()
  await book.arrived
  book.release()
  await app.expectToast('账面库存已更新，请核对盈亏数量后再提交')
  await button(line, '按现有库存盘点').click()
  await button(app, '保存修改').click()
  await app.expectToast('保存成功')
  const saves = app.calls('PUT /erp/stock-check/update').map(({ body }) => body)
  // A single entry shows that the first click on 保存修改 sent nothing. The typed 35 was kept and set
  // against the new book, hence 0.
  expect(saves).toMatchObject([{ items: [{ stockCount: 35, actualCount: 35, count: 0 }] }])
})

test('a corrected count is not held up by a move of the stock that its user has read of', async ({
  app,
  office,
}) => {
  const line = itemCard(app, 'ウォッシャー液')
  await office.call('manager', 'PUT /erp/stock-out/update-status?id=1&status=20')
  await app.openAs('clerk', '/pages/erp/stock/bill-edit?billType=check&id=1')
  // The user has the 35 on screen before typing, so the lookup held below brings nothing new and
  // the save may go on. In the test before this one the same reply was news and stopped it.
  await expect(line).toContainText('已变为 35.00')
  const book = await app.hold('/erp/stock/get')
  await itemInput(line, '实际数量').fill('36')
  await button(app, '保存修改').click()
  await book.arrived
  book.release()
  await app.expectToast('保存成功')
})

test('a count with a double row can be edited, and names it before it is audited', async ({
  app,
  office,
}) => {
  // Inside this test the name hides the imported `row` helper. The two stored lines differ in
  // their ids only.
  const row = { productId: 7, warehouseId: 1, productPrice: 150, stockCount: 40, actualCount: 42, count: 2 }
  await office.patch('erp-stock-check', 1, {
    items: [
      { id: 1001, ...row },
      { id: 1002, ...row },
    ],
  })
  await app.openAs('manager', '/pages/erp/stock/bill-detail?billType=check&id=1')
  await openEditor(app, '编辑')
  // Changing the bill's remark saves in spite of the double row. The row is named only in the
  // question that comes before the audit.
  await input(app, '单据备注').fill('再確認')
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/stock/bill-detail')
  await button(app, '审核通过').click()
  await expect(dialog(app)).toContainText('第 2 行与第 1 行的产品和仓库相同')
})

test('the to-do page leads to an other-out bill, whose rows and customer stay as they are', async ({
  app,
}) => {
  await app.openAs('clerk', '/pages/erp/stock/todo')
  await expect(app.screen.getByText('共 4 项')).toBeVisible()
  await button(app, /^其它出库 1/).click()
  await expect(cards(app)).toHaveCount(1)
  await cards(app).getByRole('button').click()
  await openEditor(app, '编辑')
  await itemInput(itemCard(app, 'ウォッシャー液'), '数量').fill('6')
  // The count of such a bill can be changed, but its rows can be neither added, removed nor given
  // another product.
  await expect(button(app, /新增明细|删除|更换产品/)).toHaveCount(0)
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/stock/bill-detail')
  await expect(row(app, '合计数量')).toHaveText('6.00')
  const { body } = await app.lastCall('PUT /erp/stock-out/update')
  // Bill, customer and line keep their ids, though the test touched nothing but the count.
  expect(body).toMatchObject({ id: 1, customerId: 3, outTime: billTime, items: [{ id: 1001, count: 6 }] })
})

test('the lists take their filters from the route, under the names that the server knows', async ({
  app,
}) => {
  const ids = 'partnerId=1&warehouseId=2'
  await app.signIn('viewer')
  // The same route names turn into different query names: a transfer sends `warehouseId` as
  // `fromWarehouseId` and drops the partner, while `billType=other` asks for `stock-in` with
  // `supplierId`. For repairs `source=0` has to get through, so a zero must not count as absent,
  // whereas `status=0` is left out.
  for (const [route, resource, filters] of [
    [`stock/bill-list?billType=move&${ids}`, 'stock-move', { fromWarehouseId: '2' }],
    [`stock/bill-list?billType=other&${ids}`, 'stock-in', { supplierId: '1', warehouseId: '2' }],
    ['finance/payment/list?supplierId=2&accountId=1', 'finance-payment', { supplierId: '2', accountId: '1' }],
    ['repair/list?source=0&status=0', 'maintenance-out', { source: '0' }],
    ['stock/record?productId=3&warehouseId=3', 'stock-record', { productId: '3', warehouseId: '3' }],
  ] as const) {
    await app.open(`/pages/erp/${route}`)
    expect((await app.lastCall(`/erp/${resource}/page`)).query).toEqual({ ...firstPage, ...filters })
  }
  // The records were given no name for their product.
  await expect(button(app, WIPER)).toBeVisible()
  // At least nine tenths of the button must be within the viewport, so a filter that is scrolled
  // out of sight fails.
  await expect(button(app, '札幌 倉庫')).toBeInViewport({ ratio: 0.9 })
})

test('parts are issued for a car from a nested tree', async ({ app }) => {
  // One car sits inside a shop that has no id, the other at the top with a label in place of a
  // plate. The picker has to offer both cars and leave out the shop.
  const tree = [
    { label: '成田店', children: [{ id: 3, carNumber: '成田 300 わ 10-03' }] },
    { id: 4, label: '代車' },
  ]
  await app.signIn('manager')
  await app.fail('/car/manager/tree', { body: { code: 0, data: tree } })
  await app.open('/pages/erp/repair/list')
  await openEditor(app, '新增')
  await answer(app, '维修类型', '外部维修')
  await pick(app, '客户', '自社車両')
  await picker(app, '车牌号').click()
  await expect(dialog(app).getByRole('option')).toHaveText(['代車', '成田 300 わ 10-03'])
  await dialog(app).getByRole('option', { name: '10-03' }).click()

  const line = await addProduct(app, WIPER, '+ 新增耗材')
  await itemInput(line, '数量').fill('2')
  await button(app, '创建维修出库').click()
  await app.expectToast('请选择明细仓库')
  await chooseWarehouse(app, line, '成田')
  await expect(line).toContainText('库存 10.00')
  const { body } = await create(app, 'maintenance-out')
  const part = { warehouseId: 1, productId: 3, productUnitId: 1, productPrice: 1200, count: 2 }
  expect(body).toEqual({
    ...{ id: null, accountId: 1, maintenanceUserId: null, orderId: null, customerId: 3, source: 1 },
    ...{ carId: 3, carNumber: '成田 300 わ 10-03', outTime: billTime },
    ...{ discountPercent: 100, otherPrice: 0, fileUrl: '', remark: '' },
    items: [{ id: null, orderItemId: null, ...part, taxPercent: 0, remark: '' }],
  })

  await openEditor(app, '编辑')
  // Takes the car off the bill. The id is then sent as null and the plate as an empty string.
  await button(app, '清空').click()
  await button(app, '保存修改').click()
  await app.expectRoute('/pages/erp/repair/detail')
  expect((await app.lastCall('PUT */update')).body).toMatchObject({ id: 3, carId: null, carNumber: '' })
  // Nobody may audit a bill that is not the one on screen, and the edited one is still on its way.
  await app.settle()
  await audit(app)
  // 2 pieces at 1200 make 2400, and the audit takes them from the stock: 10 - 2 = 8.
  await expect(row(app, '单据金额')).toHaveText('¥2400.00')
  await expect(cards(app)).toContainText('库存 8.00')
})

test('a repair gets another car although the plate of its car is a new one', async ({ app, office }) => {
  await office.patch('erp-maintenance-out', 1, { carId: 3, carNumber: '成田 300 わ 99-99' })
  await app.signIn('clerk')
  // Held until the lines show, so the form is filled from the bill before the cars are known. The
  // list that comes late must still let another car be picked, and both its id and its plate must
  // replace the stored ones.
  const cars = await app.hold('/car/manager/tree')
  await app.open('/pages/erp/repair/edit?id=1')
  await expect(itemCard(app, 'ブレーキパッド')).toBeVisible()
  cars.release()
  await pick(app, '车牌号', '12-34')
  await button(app, '保存修改').click()
  await app.expectToast('保存成功')
  expect((await app.lastCall('PUT /erp/maintenance-out/update')).body).toMatchObject({
    carId: 1,
    carNumber: '成田 500 わ 12-34',
  })
})
