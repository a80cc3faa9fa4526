import { dayAt } from '../sandbox/core/time.ts'
import type { App } from './support/app.ts'
import {
  addPhotos,
  answer,
  field,
  input,
  photosOf,
  pickTime,
  signAsCustomer,
  submitForm,
  tick,
} from './support/formSteps.ts'
import {
  confirmOrder,
  confirmPlate,
  enterAmount,
  explainContract,
  fillProcedures,
} from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

const ORDER = 'MV260841001'
const NEW_FORM = `/pages/form/get_car/save?order_id=${ORDER}`
const DRAFT = `get_car-${ORDER}`
/** Rejected, with 2640 yen taken in cash; its order now ends a day later. */
const REJECTED = { id: 9, orderId: 'MV260841011' }
const EDIT_FORM = `/pages/form/get_car/update?get_car_id=${REJECTED.id}&order_id=${REJECTED.orderId}`
const CREATE = 'POST /form/order-pick-up/create'
const EQUIPMENT = 'GET /app/equipment/list'

const stored = [expect.stringContaining('/images/up/')]

const readDraft = async (app: App): Promise<unknown> => JSON.parse(String(await app.stored(DRAFT))).value

/** Two child seats over four calendar days would be 4400 yen and are capped at 3300; 300 off leaves 3000. */
async function chargeChildSeats(app: App) {
  await tick(app, 'チャイルドシート')
  await enterAmount(app, 'チャイルドシート', '2')
  await tick(app, 'スマホホルダー')
  await enterAmount(app, '申请金额', '0300')
  await expect(input(app, '实收金额')).toHaveValue('3000')
  await tick(app, '现金')
  await tick(app, '客户欠款')
  await input(app, '现金').pressSequentially('300000')
  await expect(input(app, '现金')).toHaveValue('3000')
  await enterAmount(app, '现金', '1000')
  await expect(input(app, '客户欠款')).toHaveValue('2000')
}

const childSeatMoney = {
  discountMoney: 300,
  totalMoney: 3000,
  pickUpDetails: [
    { projectType: 1, num: 2, valuationType: 0, money: 550, rentDuration: 4, totalMoney: 3300 },
    { projectType: 6, num: 1, totalMoney: 0 },
  ],
  payDetails: [
    { label: '现金 cash', payType: 1, amount: 1000, currency: 'JPY' },
    { label: '客户欠款', payType: 6, amount: 2000, currency: 'JPY' },
  ],
}

test.beforeEach(({ app }) => app.signIn('driver'))

test('a driver hands a car over, from the order list to the success page', async ({ app, office, page }) => {
  // An earlier version has left the first.
  await app.seedStorage({ findOrderMV260841000: 1, findOrderMV260841004: true })
  await app.open(ORDER_LIST)
  await app.screen.getByRole('article', { name: ORDER }).getByRole('button', { name: '确认取车' }).click()
  await app.expectRoute('/pages/form/get_car/save')
  await expect(app.screen.getByText('客人带两名儿童').first()).toBeVisible()
  await expect(app.screen.locator('[inert]', { hasText: '手续办理' })).toHaveCount(1)
  await confirmOrder(app)

  await fillProcedures(app)
  await answer(app, '是否需要ETC卡', '是')
  await app.screen.getByRole('button', { name: 'ETC卡号' }).click()
  await page.getByRole('option').first().click()
  await addPhotos(app, 'ETC卡照片')
  // A slip costs nothing that was entered.
  for (const name of ['否', '是']) await answer(app, '是否需要ETC卡', name)
  await chargeChildSeats(app)

  await button(app, '讲解合约').click()
  await expect(page.getByRole('heading', { name: '汽车租赁合同' })).toBeVisible()
  await page.getByRole('tab', { name: 'English' }).click()
  await expect(page.getByRole('heading', { name: 'Car rental agreement' })).toBeVisible()
  await page.getByRole('button', { name: '已完成阅读' }).click()
  await signAsCustomer(app)

  await button(app, '提交').click()
  await app.expectToast('请上传收款凭证')
  await expect(field(app, '收款凭证')).toBeInViewport()
  await addPhotos(app, '收款凭证')
  await submitForm(app)

  const [order] = await office.rows('orders')
  const { body } = await app.lastCall(CREATE)
  expect(body).toMatchObject({
    ...childSeatMoney,
    ...{ documents: stored, photo: stored, glassPhoto: stored, etcCardPhoto: stored, payPhoto: stored },
    id: null,
    orderId: ORDER,
    carId: 1,
    pickUpTime: order?.startTime,
    returnTime: order?.endTime,
    vehicle: '完好 Intact',
    wholeCarGlass: 0,
    etcNumber: expect.stringMatching(/\d/),
    sign: expect.stringContaining('/images/sign/'),
    latitude: 35.772,
    nickName: '田中 健太',
  })
  expect((await app.lastCall('GET /admin/etc-manager/tree')).query).toEqual({
    garageId: `${order?.matchGarageId}`,
  })
  expect(order?.status).toBe(2)
  const readContracts = await Promise.all(
    ['MV260841000', 'MV260841004', ORDER].map((number) => app.stored(`findOrder${number}`)),
  )
  expect(readContracts).toEqual([undefined, true, undefined])

  await page.goBack()
  await expect(button(app, '提交')).toBeDisabled()
  await app.open(NEW_FORM)
  await app.expectRoute('/pages/form/get_car/update')
  await expect(input(app, '实收金额')).toHaveValue('3000')
  expect(await app.stored(DRAFT)).toBeUndefined()
})

test('a canceled order says so before its pick-up is filled in', async ({ app }) => {
  await app.open('/pages/form/get_car/save?order_id=MV260841018')
  await button(app, '确认').click()
  await expect(app.page.getByRole('dialog', { name: '注意' })).toContainText('此订单已取消')
})

test('a car is handed over where its driver comes back to the form, not where he first looked at it', async ({
  app,
  page,
}) => {
  await app.open(NEW_FORM)
  await confirmOrder(app)
  await expect(app.screen.getByText('成田国際空港')).toBeVisible()
  await app.hide()
  await page.context().setGeolocation({ latitude: 35.6812, longitude: 139.7671 })
  await app.show()
  await expect(app.screen.getByText('千代田区丸の内')).toBeVisible()
})

test('a reload midway loses nothing, even when the equipment list comes last', async ({ app, page }) => {
  await app.open(NEW_FORM)
  await confirmOrder(app)
  await fillProcedures(app)
  await explainContract(app)
  await chargeChildSeats(app)
  await input(app, '备注').fill('钥匙两把')
  await signAsCustomer(app)

  const equipment = await app.hold(EQUIPMENT)
  await page.reload()
  await expect(input(app, '订单取车时间')).toBeAttached()
  await confirmOrder(app)
  equipment.release()
  await expect(input(app, 'チャイルドシート')).toHaveValue('2')
  await expect(photosOf(app, '证件上传')).toHaveCount(1)
  await addPhotos(app, '收款凭证')
  await submitForm(app)

  const { body } = await app.lastCall(CREATE)
  expect(body).toMatchObject({ ...childSeatMoney, remark: '钥匙两把', oilPhoto: stored, etcNumber: '' })
})

test("adjusted times and the driver's own item are charged, and survive a refusal", async ({ app, page }) => {
  const [tomorrow, bookedEnd] = [dayAt(1, '10:05'), dayAt(3, '18:00')]
  await app.open(NEW_FORM)
  await confirmOrder(app)
  await fillProcedures(app)
  await tick(app, 'チャイルドシート')

  for (const [name, refusal] of [
    ['实际取车时间', '取车时间不能等于大于还车时间'],
    ['计费开始', '计费开始时间不能等于大于计费结束时间'],
  ] as const) {
    const opener = app.screen.getByRole('button', { name })
    await opener.click()
    await pickTime(app, bookedEnd)
    await app.expectToast(refusal)
    await expect(opener).not.toContainText(bookedEnd)
    await opener.click()
    await pickTime(app, tomorrow)
  }
  await expect(input(app, '实收金额')).toHaveValue('1650')

  await app.screen.getByRole('button', { name: '增加项目' }).click()
  await page.getByPlaceholder('请输入增加设备').fill('タイヤチェーン')
  await enterAmount(app, '请输入设备金额', '700')
  await button(page.getByRole('dialog', { name: '增加项目' }), '确认').click()
  await tick(app, '客户欠款')
  await explainContract(app)
  await signAsCustomer(app)
  for (const [typed, refusal] of [
    ['2351', '申请金额不能超过总金额'],
    ['3,00', '申请金额格式不正确'],
  ] as const) {
    await enterAmount(app, '申请金额', typed)
    await button(app, '提交').click()
    await app.expectToast(refusal)
    await expect(input(app, '申请金额')).toHaveValue(typed)
  }
  await enterAmount(app, '申请金额', '')

  const msg = '附加项目明细总额与应收金额不一致'
  await app.fail(CREATE, { body: { code: 400, msg } })
  await button(app, '提交').click()
  await app.expectToast(msg)
  const record = {
    pickUpTime: tomorrow,
    realPickUpTime: tomorrow,
    totalMoney: 2350,
    pickUpDetails: [
      { projectType: 1, rentDuration: 3, totalMoney: 1650 },
      { projectType: 10000, equipmentName: 'タイヤチェーン', money: '700', totalMoney: 700 },
    ],
    payDetails: [{ payType: 6, amount: 2350 }],
  }
  const { body } = await app.lastCall(CREATE)
  expect(body).toMatchObject(record)
  expect(body).toHaveProperty('pickUpDetails.1.num', 1)
  await expect.poll(() => readDraft(app)).toMatchObject(record)
})

test('a reopened form keeps a billing start picked by hand, and names the total that it had', async ({
  app,
  office,
  page,
}) => {
  const opener = app.screen.getByRole('button', { name: '计费开始' })
  const tomorrow = dayAt(1, '10:05')
  const reply = await app.hold(`GET /car/order/by/${ORDER}`)
  await app.open(NEW_FORM)
  await confirmOrder(app, { isLoaded: false })
  await tick(app, 'チャイルドシート')
  await tick(app, '现金')
  await expect(input(app, '实收金额')).toHaveValue('--')
  reply.release()
  await confirmPlate(app)
  await expect(input(app, '实收金额')).toHaveValue('2200')
  await opener.click()
  await pickTime(app, tomorrow)
  await expect(input(app, '实收金额')).toHaveValue('1650')

  await page.reload()
  await expect(input(app, '订单取车时间')).toBeAttached()
  await expect(opener).toContainText(tomorrow)
  await expect(input(app, '实收金额')).toHaveValue('1650')
  await expect(app.screen.getByText('之前为')).toHaveCount(0)

  const [order] = await office.rows('orders')
  await office.patch('orders', 1, { endTime: dayAt(4, '18:00'), carId: 2, carNumber: '成田 300 わ 1' })
  // The second reload stores the new total, which nobody may have scrolled to yet.
  for (let reopened = 0; reopened < 2; reopened++) {
    await page.reload()
    await expect(input(app, '实收金额')).toHaveValue('2200')
    await expect(app.screen.getByText('金额已变化，之前为 1650 JPY')).toBeVisible()
  }
  await expect(opener).toContainText(tomorrow)
  await expect(app.screen.getByText(`车辆已更换，之前为 ${order?.carNumber}`)).toBeVisible()
})

test('before the order has come, what was taken can be typed and no card is called missing', async ({
  app,
  page,
}) => {
  const order = await app.hold(`GET /car/order/by/${ORDER}`)
  await app.open(NEW_FORM)
  await confirmOrder(app, { isLoaded: false })
  await answer(app, '是否需要ETC卡', '是')
  await app.screen.getByRole('button', { name: 'ETC卡号' }).click()
  const cards = page.getByRole('dialog', { name: 'ETC卡号' })
  await expect(cards).toBeVisible()
  await expect(cards.getByText('暂无数据')).toHaveCount(0)
  await page.goBack()
  for (const name of ['チャイルドシート', '现金', '客户欠款']) await tick(app, name)
  await enterAmount(app, '现金', '1000')
  order.release()
  await confirmPlate(app)
  await expect(input(app, '客户欠款')).toHaveValue('1200')
  await expect(input(app, '现金')).toHaveValue('1000')
})

test('an add-on ticked before the order came is charged, also when the price list stays away', async ({
  app,
  page,
}) => {
  await app.fail('GET /car/order/by/*', 'abort', { times: 1 })
  await app.open(NEW_FORM)
  await confirmOrder(app, { isLoaded: false })
  await tick(app, 'チャイルドシート')
  await expect(input(app, '实收金额')).toHaveValue('--')

  await app.fail(EQUIPMENT, 'abort')
  await page.reload()
  await expect(input(app, '实收金额')).toHaveValue('2200')
})

test('what was added to a draft since its record was stored is offered to that record', async ({
  app,
  office,
  page,
}) => {
  await app.open(NEW_FORM)
  await confirmOrder(app)
  await addPhotos(app, '车伤照片')
  await input(app, '备注').fill('左门有划痕')
  for (const name of ['ジュニアシート', 'ETCカード', '现金']) await tick(app, name)
  const [record] = (await office.rows('order-pick-up')).slice(-1)
  const free = { pickUpDetails: [], totalMoney: 0, payDetails: [] }
  await office.insert('order-pick-up', [
    { ...record, ...free, id: undefined, orderId: ORDER, remark: '钥匙两把' },
  ])
  await office.patch('equipment', 2, { money: 9900 })

  // Left unsaved, the record must not take the photo with it.
  for (const question of [1, 2]) {
    await app.open(NEW_FORM)
    await app.expectRoute('/pages/form/get_car/update')
    const dialog = page.getByRole('dialog', { name: '此订单已有取车记录' })
    await expect(dialog, `question ${question}`).toContainText(
      /照片 ×1\s+备注 左门有划痕\s+草稿中的金额.+ジュニアシート ×1\s+ETCカード ×1\s+实收金额：1430JPY\s+现金 cash：1430JPY/s,
    )
    await button(dialog, '添加').click()
    await expect(photosOf(app, '车伤照片')).toHaveCount(1)
  }
  await answer(app, '是否需要ETC卡', '否')
  await submitForm(app)
  const { body } = await app.lastCall('PUT /form/order-pick-up/update')
  expect(body).toMatchObject({ vehicleHarmPhoto: stored, remark: '钥匙两把\n左门有划痕' })
  expect(await app.stored(DRAFT)).toBeUndefined()
})

test('a draft whose photo was still uploading when a colleague filed the pick-up tells of it', async ({
  app,
  office,
  page,
}) => {
  await app.open(NEW_FORM)
  await confirmOrder(app)
  const upload = await app.hold('POST /infra/file/post-policy')
  await app.choosePhotos(button(field(app, '车伤照片'), '从相册选择'))
  await upload.arrived
  const [record] = (await office.rows('order-pick-up')).slice(-1)
  await office.insert('order-pick-up', [{ ...record, id: undefined, orderId: ORDER }])

  await app.open(NEW_FORM)
  await app.expectRoute('/pages/form/get_car/update')
  const dialog = page.getByRole('dialog', { name: '此订单已有取车记录' })
  await expect(dialog).toContainText('草稿中有照片未上传，请重新添加')
  await button(dialog, '确定').click()
  await answer(app, '是否需要ETC卡', '否')
  await submitForm(app)
  expect([await app.stored(DRAFT), await app.stored('unsent_files')]).toEqual([undefined, []])
})

test('a signature stored while the contract is open is the one under the contract', async ({ app, page }) => {
  await app.open(NEW_FORM)
  await confirmOrder(app)
  const upload = await app.hold('POST /store*')
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(page)
  await button(page.getByRole('dialog', { name: '签名板' }), '确认').click()
  await upload.arrived
  await page.goBack()
  await button(app, '讲解合约').click()
  upload.release()

  await expect(button(app, '提交')).toBeVisible()
  await expect(page.getByRole('dialog', { name: '电子合约内容' })).toBeHidden()
  await app.hide()
  const signTwo = expect.stringContaining('/images/sign/')
  await expect.poll(() => readDraft(app)).toMatchObject({ sign: null, signTwo })
  expect(await app.stored(`findOrder${ORDER}`)).toBeUndefined()
})

test('a contract keeps its look but cannot run, restyle or cover the app', async ({ app, office, page }) => {
  const descriptionZh = `<p>草稿</p><p>##</p>
    <style>p, button { color: rgb(1, 2, 3) } .big { font-size: 30px } body { display: none }</style>
    <p class="big van-overlay">第一条</p><table><tr><td>日租金</td></tr></table>
    <img src="x" onerror="document.title = 'run'"><script>document.title = 'run'</script>
    <div style="position: fixed; inset: 0; z-index: 99999"></div>`
  await office.patch('contracts', 1, { descriptionZh })
  await app.open(EDIT_FORM)
  await button(app, '查看电子合约').click()

  const sheet = page.getByRole('dialog', { name: '电子合约内容' })
  await expect(sheet.getByText('第一条')).toHaveCSS('color', 'rgb(1, 2, 3)')
  await expect(sheet.getByText('第一条')).toHaveCSS('font-size', '30px')
  await expect(sheet.getByRole('cell')).toHaveText('日租金')
  await expect(sheet.getByText('草稿')).toHaveCount(0)
  await expect(sheet.locator('script, style, [onerror], .big')).toHaveCount(0)
  await expect(button(sheet, '关闭')).not.toHaveCSS('color', 'rgb(1, 2, 3)')
  await button(sheet, '关闭').click()
  await expect(sheet).toBeHidden()
})
