/*
 * Files and edits car returns through the form pages, and compares the body that reaches the
 * backend with what was typed. A new return is inert until `confirmOrder` has run, so that call
 * comes before the fields are filled. Opening the same address again serves as a reload: what was
 * typed must come back from the stored draft, which a successful submit removes. The amounts
 * follow one sum throughout, fees and fuel and ETC less the discount, and the payment rows have to
 * add up to it. `office` reads or changes the backend's rows directly.
 */
import {
  addPhotos,
  answer,
  input,
  photosOf,
  pick,
  signAsCustomer,
  submitForm,
  tick,
} from './support/formSteps.ts'
import { confirmOrder, enterAmount, inspectCar, paid } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button, dialog } from './support/screen.ts'

/** Awaits its return; 1500 yen are owed from the pick-up. */
const ORDER = { id: 3, number: 'MV260841003' }
/** Awaits its return; 3140 yen are owed from a change of car. */
const CHANGED_ORDER = 'MV260841005'
/** Rejected, with a fee of 2200 yen taken in cash. */
const REJECTED_RETURN = '/pages/form/return_car/update?id=3&order_id=MV260841015'
const CREATE = 'POST /form/order-return/create'
const UPDATE = 'PUT /form/order-return/update'

const newReturn = (orderId: string) => `/pages/form/return_car/save?order_id=${orderId}`
/**
 * Matches the folder of an uploaded photo and leaves the rest of its address open.
 */
const storedIn = (folder: string) => expect.stringContaining(`/images/${folder}/`)

// Tests that need another role sign in again themselves, as the last two do with admin.
test.beforeEach(({ app }) => app.signIn('driver'))

test('the debts of a pick-up and a change of car are collected on the return', async ({ app, office }) => {
  const cars = await office.rows<{ id: number; carNumber: string }>('cars')
  const plateOf = (id: number) => cars.find((car) => car.id === id)?.carNumber ?? ''
  // Reads the row anew on each call, unlike `cars`, so the check after the return sees what the
  // return has written.
  const order = async () => (await office.rows<{ id: number }>('orders')).find(({ id }) => id === ORDER.id)

  await test.step('the car is changed, partly on credit, and the draft outlives a reload', async () => {
    const changeForm = `/pages/form/change/save?car_id=3&car_number=${encodeURIComponent(plateOf(3))}`
    await app.open(changeForm)
    await pick(app, '订单号', ORDER.number)
    await answer(app, '换车类型', '事故换车')
    await pick(app, '(新)车牌号', plateOf(24))
    await addPhotos(app, '.原.车钥匙照片')
    await answer(app, '是否更换ETC卡', '是')
    await pick(app, '旧ETC卡号', '4500-1003')
    await enterAmount(app, '旧ETC卡金额', '800')
    await addPhotos(app, '旧ETC卡照片')
    await pick(app, '新ETC卡号', '4500-1024')
    await addPhotos(app, '新ETC卡照片')
    await answer(app, '是否追加项目', '是')
    await input(app, '追加项目内容').fill('レッカー代')
    await enterAmount(app, '追加项目金额', '2200')
    await tick(app, '现金')
    await tick(app, '客户欠款')
    await enterAmount(app, '现金', '1000')
    // One hundred short on purpose: 1000 + 1900 is 2900, while the total is 800 + 2200 = 3000. The
    // submit below is refused until the debt becomes 2000.
    await enterAmount(app, '客户欠款', '1900')
    // From here on nothing typed above is entered again, so the final body also proves that the
    // draft kept the cards, amounts and photos.
    await app.open(changeForm)

    await expect(input(app, '总金额')).toHaveValue('3000')
    await button(app, '提交').click()
    await app.expectToast('收款金额与总金额不一致')
    await enterAmount(app, '客户欠款', '2000')
    await addPhotos(app, '收款凭证')
    await signAsCustomer(app)
    await submitForm(app)

    const { body } = await app.lastCall('POST /form/order-change/create')
    expect(body).toMatchObject({
      orderId: ORDER.number,
      changeType: 0,
      changeTypeName: null,
      carId: '3',
      carKey: storedIn('change'),
      changeCarId: 24,
      etcNumber: '8020-1100-4500-1003',
      changeEtcNumber: '8020-1100-4500-1024',
      etcMoney: '800',
      addProjectMoney: '2200',
      totalMoney: 3000,
      payDetails: [paid(1, '1000'), paid(6, '2000')],
      sign: expect.stringMatching(/\.png$/),
    })
    // `toMatchObject` lets extra fields pass, so the absence of this one needs its own check.
    expect(body).not.toHaveProperty('isChangeEtc')
    expect(await app.stored('change-3')).toBeUndefined()
  })

  await test.step('the return shows both debts before anything is filled in', async () => {
    await app.open(ORDER_LIST)
    const card = app.screen.getByRole('article').filter({ hasText: ORDER.number })
    // Held so that the record button can be tapped before its data is there. That tap gives a
    // toast, and the same button opens the sheet once the reply is in.
    const pickUp = await app.hold('GET /form/order-pick-up/by/*')
    await button(card, '确认还车').click()
    // Before the order is confirmed the form is on the page but takes no input.
    await expect(app.screen.locator('[inert]', { hasText: '检查车辆情况' })).toHaveCount(1)
    await app.screen.getByRole('button', { name: '请注意有换车记录' }).click()
    await expect(dialog(app, '换车详情')).toContainText(/第1条换车详情.*事故换车.*4500-1003.*4500-1024/)
    await button(dialog(app, '换车详情'), '关闭').click()
    const pickUpRecord = app.screen.getByRole('button', { name: /^取车\s*记录/ })
    await pickUpRecord.click()
    await app.expectToast('加载中')
    pickUp.release()
    await app.settle()
    await pickUpRecord.click()
    await expect(dialog(app, '取车详情')).toContainText(/客户欠款：1500/)
    await button(dialog(app, '取车详情'), '关闭').click()

    await confirmOrder(app)
    // The car of the change, 24, and no longer the one the order was picked up with.
    await expect(input(app, '车牌号')).toHaveValue(plateOf(24))
    await expect(app.screen.getByText('请注意此单尚有欠款未回收')).toBeVisible()
    await tick(app, '回收欠款')
    // 1500 from the pick-up and 2000 from the change. The sum is worked out by the form, so the
    // field is locked.
    await expect(input(app, '回收欠款 金额')).toHaveValue('3500')
    await expect(input(app, '回收欠款 金额')).toBeDisabled()
  })

  await test.step('they are collected with the fuel, and the order is done', async () => {
    await inspectCar(app)
    await answer(app, '是否满油', '否')
    await enterAmount(app, '油费金额', '2500')
    // A slip costs nothing that was typed.
    for (const name of ['是', '否']) await answer(app, '是否满油', name)
    // Fees and fuel come to 3500 + 2500 = 6000, so a discount of 9000 is refused. The field must
    // keep the refused amount for the user to correct.
    await enterAmount(app, '申请金额', '9000')
    await expect(app.screen.getByText('申请金额不能超过总金额')).toBeVisible()
    await button(app, '提交').click()
    await app.expectToast('申请金额不能超过总金额')
    await expect(input(app, '申请金额')).toHaveValue('9000')
    await enterAmount(app, '申请金额', '500')
    // 6000 less the discount of 500.
    await expect(input(app, '实收金额')).toHaveValue('5500')
    await tick(app, '现金')
    await tick(app, 'POS机')
    await enterAmount(app, '现金', '3000')
    // Nobody types this amount: the row ticked last takes what the others leave, here 5500 - 3000.
    await expect(input(app, 'POS机')).toHaveValue('2500')
    await addPhotos(app, '收款凭证')
    await submitForm(app)

    expect((await app.lastCall(CREATE)).body).toMatchObject({
      id: null,
      orderId: ORDER.number,
      carId: 24,
      nickName: '田中 健太',
      vehicle: '完好 Intact',
      wholeCarGlass: 0,
      isFullOil: 0,
      carKey: [storedIn('return')],
      returnLocation: expect.stringContaining('成田'),
      returnDetails: [{ label: '回收欠款', projectType: 5, projectMoney: 3500 }],
      addProjectMoney: 3500,
      fuelCosts: 2500,
      etcMoney: 0,
      discountMoney: 500,
      totalMoney: 5500,
      payDetails: [paid(1, 3000), paid(3, 2500)],
    })
    expect(await order()).toMatchObject({ status: 3, carId: 24 })
    // Going back to the filed form must not allow a second submit.
    await app.page.goBack()
    await expect(button(app, '已提交')).toBeDisabled()
    expect(await app.stored(`return-${ORDER.number}`)).toBeUndefined()
  })
})

test('a return form for an order that has its return says so at once, and leads there', async ({ app }) => {
  // The same order that `REJECTED_RETURN` belongs to, so a return is already on record.
  await app.open(newReturn('MV260841015'))
  await expect(dialog(app, '注意')).toContainText('此订单已有还车记录')
  await button(dialog(app, '注意'), '查看详情').click()
  await app.expectRoute('/pages/form/return_car/detail')
  await expect(app.screen.getByText('MV260841015')).toBeVisible()
})

test('a return survives a reload, however slowly its debts arrive, and a failed save', async ({
  app,
  page,
}) => {
  await app.open(newReturn(CHANGED_ORDER))
  await confirmOrder(app)
  await inspectCar(app)
  await tick(app, '回收欠款')
  await tick(app, '租金类')
  await input(app, '租金类 请输入项目').fill('超過 1 時間')
  await enterAmount(app, '租金类 金额', '1100')
  // More than the fees come to without the debt.
  await enterAmount(app, '申请金额', '1240')
  await tick(app, 'QR')
  // Ticked last, so this row takes the rest: once QR is 1000 it stands at 2000.
  await tick(app, '客户欠款')
  // Before the last change, from which on the draft is kept for a day.
  await page.clock.setFixedTime('2031-05-06T07:08:09+09:00')
  await enterAmount(app, 'QR', '1000')
  await addPhotos(app, '收款凭证')

  // The debt of this order comes from its change of car, so holding this reply leaves the restored
  // draft without it for a while.
  const changes = await app.hold('GET /form/order-change/page')
  await app.open(newReturn(CHANGED_ORDER))
  await confirmOrder(app)
  await changes.arrived
  // Checked while the reply is still held: the total must neither drop nor lose its discount
  // because the debt is late.
  await expect(input(app, '实收金额')).toHaveValue('3000')
  changes.release()
  await expect(app.screen.getByRole('button', { name: '请注意有换车记录' })).toBeVisible()
  await expect(photosOf(app, '钥匙确认')).toHaveCount(1)
  await app.settle()

  // The refusal comes once, as a code in the reply's body. The second submit goes out with nothing
  // filled in again, so the form must have kept everything.
  await app.fail(CREATE, { body: { code: 400, msg: '请稍后再试' } }, { times: 1 })
  await button(app, '提交').click()
  await app.expectToast('请稍后再试')
  await submitForm(app)
  expect((await app.lastCall(CREATE)).body).toMatchObject({
    returnTime: '2031-05-06 07:08:09',
    photo: [storedIn('return')],
    returnDetails: [
      { projectType: 5, projectMoney: 3140 },
      { projectType: 0, projectContent: '超過 1 時間', projectMoney: 1100 },
    ],
    discountMoney: 1240,
    totalMoney: 3000,
    payDetails: [paid(2, 1000), paid(6, 2000)],
  })
})

test('amounts are filed as a thumb has typed and corrected them, also over a reload', async ({ app }) => {
  await app.open(newReturn(ORDER.number))
  await confirmOrder(app)
  await inspectCar(app)
  await tick(app, '租金类')
  await enterAmount(app, '租金类 金额', '3000')
  await enterAmount(app, '申请金额', '500')
  await tick(app, '客户欠款')
  await tick(app, 'QR')
  await tick(app, '事故类')
  await enterAmount(app, '事故类 金额', '800')
  // 3000 + 800 - 500 is 3300. QR was ticked after 客户欠款, so it follows the total and the other row
  // stays empty.
  await expect(input(app, 'QR')).toHaveValue('3300')
  await expect(input(app, '客户欠款')).toHaveValue('')

  await app.open(newReturn(ORDER.number))
  await confirmOrder(app)
  await enterAmount(app, '租金类 金额', '4000')
  await enterAmount(app, '客户欠款', '1000')
  // The correction must move the QR row a second time. It ends at 6000, which is the final total
  // of 6800 less these 800.
  await enterAmount(app, '客户欠款', '800')
  await expect(input(app, '实收金额')).toHaveValue('4300')
  await addPhotos(app, '收款凭证')

  await answer(app, '是否满油', '否')
  // Each entry holds the field's name, a text that is no amount, and the label used in the toast,
  // which for the fuel is longer than the name. The text must stay in the field and stop the
  // submit.
  for (const [name, unread, label] of [
    ['油费金额', '25,00', '油费金额 Fuel costs'],
    ['油费金额', '2500円', '油费金额 Fuel costs'],
    ['客户欠款', '-500', '客户欠款'],
  ] as const) {
    // Put back at the end of each round; otherwise the next round would be stopped by this field
    // instead of its own.
    const before = await input(app, name).inputValue()
    await enterAmount(app, name, unread)
    await button(app, '提交').tap()
    await app.expectToast(`${label}格式不正确`)
    await expect(input(app, name)).toHaveValue(unread)
    await enterAmount(app, name, before)
  }
  // A currency sign and a comma before three digits are read as 2500, whereas '25,00' above is not
  // an amount.
  await enterAmount(app, '油费金额', '￥2,500')
  await submitForm(app)
  // The total is 4000 + 800 + 2500 - 500. The payment rows come in the order in which they were
  // ticked, the debt before QR.
  expect((await app.lastCall(CREATE)).body).toMatchObject({
    returnDetails: [{ projectMoney: 4000 }, { projectMoney: 800 }],
    fuelCosts: 2500,
    discountMoney: 500,
    totalMoney: 6800,
    payDetails: [paid(6, 800), paid(2, 6000)],
  })
})

test('an on-site remark is added from the order sheet, which shows the car that the order has by now', async ({
  app,
  office,
}) => {
  await app.open(newReturn(ORDER.number))
  await confirmOrder(app)
  // The order gets another car after it was confirmed here. Once the remark is added the page must
  // show the new plate and ask again, and cancelling that question leaves the form inert.
  await office.patch('orders', ORDER.id, { carId: 24, carNumber: '品川 330 わ 10-24' })
  await app.screen.getByRole('button', { name: /^订单\s*记录/ }).click()
  await button(dialog(app, '订单详情'), '添加备注').click()
  await dialog(app, '添加备注').getByRole('textbox').fill(' 傘の忘れ物あり ')
  await button(dialog(app, '添加备注'), '确认').click()
  await app.expectToast('添加成功')
  await expect(dialog(app, '订单详情')).toContainText('傘の忘れ物あり')
  await expect(dialog(app, '注意')).toContainText('品川 330 わ 10-24')
  await button(dialog(app, '注意'), '取消').click()
  await expect(app.screen.locator('[inert]', { hasText: '检查车辆情况' })).toHaveCount(1)
})

test('a rejected return is mended and goes back to review', async ({ app }) => {
  // Fails the first load alone, so the retry gets through. Until the record is there no submit
  // button may show, as there is nothing to send.
  await app.fail('GET /form/order-return/get', 'abort', { times: 1 })
  await app.open(REJECTED_RETURN)
  await button(app, '重试').waitFor()
  await expect(button(app, '提交')).toBeHidden()
  await button(app, '重试').click()

  await button(app, '展开').click()
  await expect(app.screen.getByText('取车位置')).toBeVisible()
  await expect(input(app, '实收金额')).toHaveValue('2200')
  await pick(app, 'ETC卡号', '4500-1015')
  // Adds to the stored 2200 and makes the total 4000. With it a photo of the card becomes
  // necessary, which the next submit runs into.
  await enterAmount(app, 'ETC卡精算金额', '1800')
  await button(app, '提交').click()
  await app.expectToast('请上传ETC卡照片')
  await addPhotos(app, 'ETC卡照片')

  // A new key photo takes the old one's place.
  const key = app.screen.getByRole('group', { name: /^钥匙确认/ })
  await app.choosePhotos(button(key, '从相册选择'))
  // The card's photo was the first upload and this one is the second. Waiting for both keeps the
  // submit from overtaking the upload.
  await expect.poll(() => app.calls('POST /infra/file/create').length).toBe(2)
  await expect(key.getByRole('listitem')).toHaveCount(1)

  // The cash that was stored must not come back once its row has been brought to nothing.
  await tick(app, 'QR')
  // QR now covers the whole 4000, so nothing is left for cash. The emptied row is still sent, with
  // '' as its amount.
  await enterAmount(app, 'QR', '4000')
  await expect(input(app, '现金')).toHaveValue('')
  await app.fail(UPDATE, { body: { code: 400, msg: '请稍后再试' } }, { times: 1 })
  await button(app, '提交').click()
  await app.expectToast('请稍后再试')
  await submitForm(app)

  expect((await app.lastCall(UPDATE)).body).toMatchObject({
    id: 3,
    status: 4,
    returnTime: expect.stringMatching(/ 18:30:00$/),
    carKey: storedIn('return'),
    returnDetails: [{ projectType: 0, projectMoney: 2200 }],
    etcNumber: '8020-1100-4500-1015',
    etcMoney: 1800,
    totalMoney: 4000,
    payDetails: [paid(1, ''), paid(2, 4000)],
  })
  expect(await app.stored('return-MV260841015')).toBeUndefined()
})

test('an edit keeps the key photos that were not removed', async ({ app, office }) => {
  const stored = (await office.rows<{ id: number; carKey: string }>('order-return')).find(
    ({ id }) => id === 3,
  )
  // The suffix makes three distinct addresses out of one stored photo, so the check can tell which
  // of them is gone.
  const carKey = [1, 2, 3].map((number) => `${stored?.carKey}#${number}`)
  await office.patch('order-return', 3, { carKey })
  await app.open(REJECTED_RETURN)
  await expect(photosOf(app, '钥匙确认')).toHaveCount(3)
  // A tap on a photo removes it. The index counts from 0, so the middle one goes and the first and
  // third must be sent in their old order.
  await photosOf(app, '钥匙确认').nth(1).click()

  await submitForm(app)
  expect((await app.lastCall(UPDATE)).body.carKey).toEqual([carKey[0], carKey[2]])
})

test('the promotion floats on both return pages, clear of the record buttons', async ({ app }) => {
  await app.signIn('admin')
  const float = button(app, '下载')
  await app.open(newReturn(CHANGED_ORDER))
  await button(app, '换车 记录').waitFor()
  // A trial click presses nothing but fails if another element covers the target, which is how an
  // overlap shows. The wait above makes sure that the change button has already taken its place.
  for (const control of [float, button(app, '订单 记录')]) await control.click({ trial: true })
  await app.open(REJECTED_RETURN)
  await float.click({ trial: true })
})

test('the buttons over the form give way to typing, and the last field can be scrolled clear of them', async ({
  app,
}) => {
  await app.signIn('admin')
  await app.open(newReturn(CHANGED_ORDER))
  await confirmOrder(app)
  await button(app, '换车 记录').waitFor()
  // Focus in a text field is what hides the buttons; ticking a box further down ends it and brings
  // them back.
  await input(app, '申请金额').focus()
  for (const name of ['订单 记录', '取车 记录', '换车 记录', '下载'])
    await expect(button(app, name)).toBeHidden()
  await tick(app, '现金')
  await expect(button(app, '取车 记录')).toBeVisible()

  const last = input(app, '还车担当')
  const width = (await last.boundingBox())?.width ?? 0
  // Aims 4 pixels inside the top right corner of the field. The trial click scrolls it into view
  // and fails if something still lies over that spot.
  await last.click({ trial: true, position: { x: width - 4, y: 4 } })
})
