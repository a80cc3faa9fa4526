/*
 * Drives the edit form of a filed pick-up record in a browser and compares what the form shows,
 * what its PUT carries and what the office then holds. The tests start from the same rejected
 * record and change the office's rows before opening the form, so that stale and current data
 * differ. Money is the common thread: the total follows the order or the equipment list only after
 * a synchronisation, a changed choice of equipment, or a record without an end. tapSubmit stands
 * where the tap is expected to be stopped, submitForm where the save goes through.
 */
import { dayAt } from '../sandbox/core/time.ts'
import { answer, input, photosOf, submitForm, tapSubmit, tick } from './support/formSteps.ts'
import { paid, sendNewTotal } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'

/** Rejected, with 2640 yen taken in cash; its order now ends a day later. */
const REJECTED = { id: 9, orderId: 'MV260841011' }
const EDIT_FORM = `/pages/form/get_car/update?get_car_id=${REJECTED.id}&order_id=${REJECTED.orderId}`
const UPDATE = 'PUT /form/order-pick-up/update'
const EQUIPMENT = 'GET /app/equipment/list'

test.beforeEach(({ app }) => app.signIn('driver'))

test('a rejected record takes the later return time and goes back for review', async ({
  app,
  office,
  page,
}) => {
  // Opening the page for a new record with this order leads to the update page, since the order
  // already has a record.
  await app.open(`/pages/form/get_car/save?order_id=${REJECTED.orderId}`)
  await app.expectRoute('/pages/form/get_car/update')
  await answer(app, '是否需要ETC卡', '否')
  // Read before the form is touched: the next click takes the first photo away, and the save must
  // carry exactly the rest.
  const { photo } = (await office.rows<{ photo: string[] }>('order-pick-up')).at(-1) ?? { photo: [] }
  await photosOf(app, '车辆照片').first().click()
  await button(app, '同步最新订单还车时间并重算').click()
  // The later end makes four days of 880, so 3520 is due; 2640 was taken, which leaves 880.
  // Ticking QR then fills in that difference.
  await expect(page.getByText('同步后待补收 880 JPY')).toBeVisible()
  await page.getByRole('button', { name: '确认同步' }).click()
  await tick(app, 'QR')
  await expect(input(app, 'QR')).toHaveValue('880')

  await tick(app, 'ETCカード')
  // The 880 entered under QR already counts as collected: 3520 + 330 for the card, less 2640 +
  // 880, leaves 330. The second tick takes the card off again, so the saved total stays 3520.
  await expect(app.screen.getByText('当前待补收 330 JPY')).toBeVisible()
  await tick(app, 'ETCカード')

  // Only the first save fails. The form must keep its contents, so that the same submission
  // succeeds on the second try and two calls are counted.
  await app.fail(UPDATE, { status: 500 }, { times: 1 })
  await tapSubmit(app)
  await app.expectToast('网络连接异常 请稍后再试!')
  await submitForm(app)

  const order = (await office.rows('orders')).find(({ orderId }) => orderId === REJECTED.orderId)
  expect(app.calls(UPDATE)).toHaveLength(2)
  // The old payment stays as its own line and the extra 880 is added as a second one, together
  // 3520. The same object is checked against the request and the stored row.
  const record = {
    ...REJECTED,
    status: 4,
    photo: photo.slice(1),
    returnTime: order?.endTime,
    totalMoney: 3520,
    pickUpDetails: [{ projectType: 5, rentDuration: 4, totalMoney: 3520 }],
    payDetails: [{ amount: 2640 }, { payType: 2, amount: 880 }],
    operationRemark: expect.stringMatching(
      /^同步最新订单还车时间并重算：.+；应收 2640 -> 3520；补差价：已收 2640 -> 3520，本次补收 880 JPY$/,
    ),
  }
  expect((await app.lastCall(UPDATE)).body).toMatchObject(record)
  expect((await office.rows('order-pick-up')).at(-1)).toMatchObject(record)

  // Nothing is synchronised anew by a second save.
  await page.goBack()
  await answer(app, '是否需要ETC卡', '否')
  await input(app, '备注').fill('已核对')
  await submitForm(app)
  expect((await app.lastCall(UPDATE)).body).toMatchObject({ remark: '已核对', operationRemark: null })
})

test('a corrected remark leaves the money, the period and the car as they were filed', async ({
  app,
  office,
}) => {
  // Taken before the patches below, so the later comparison uses the values as filed.
  const [filed = {}] = (await office.rows<Record<string, unknown>>('order-pick-up')).slice(-1)
  await office.patch('order-pick-up', Number(filed.id), { isNeedEtc: 1 })
  await office.patch('orders', 11, { startTime: dayAt(-6, '09:00'), carId: 1 })
  // A form that priced the record anew would show it here: no whole number of days at 990 comes to
  // 2640.
  await office.patch('equipment', 5, { money: 990 })
  await app.open(EDIT_FORM)
  await answer(app, '是否需要ETC卡', '否')
  await expect(input(app, '实收金额')).toHaveValue('2640')
  await expect(app.screen.getByText('小计： 2640 JPY')).toBeVisible()
  await input(app, '备注').fill('已核对')
  await submitForm(app)
  const { carId, pickUpTime, pickUpDetails, payDetails } = filed
  const money = { totalMoney: 2640, pickUpDetails, payDetails, operationRemark: null }
  const { body } = await app.lastCall(UPDATE)
  expect(body).toMatchObject({ carId, pickUpTime, remark: '已核对', ...money })
  // The stored row says 1 and the question was just answered with 否, yet the field is not part of
  // the request.
  expect(body).not.toHaveProperty('isNeedEtc')

  // The filed line must survive the removal of its equipment from the list, with its name and its
  // amount.
  await office.remove('equipment', 5)
  await app.open(EDIT_FORM)
  await answer(app, '是否需要ETC卡', '否')
  const withdrawn = app.screen.getByText('Wi-Fiルーター ×1 2640 JPY')
  await expect(withdrawn).toBeVisible()
  await expect(input(app, '实收金额')).toHaveValue('2640')
  // Changing the choice of equipment ends that protection. The withdrawn line goes, only the
  // card's 330 remains, and 2640 - 330 = 2310 is to be refunded. The payment is rewritten to 330
  // rather than kept beside a negative line.
  await tick(app, 'ETCカード')
  await expect(withdrawn).toHaveCount(0)
  await expect(app.screen.getByText('当前待退款 2310 JPY')).toBeVisible()
  await submitForm(app)
  expect((await app.lastCall(UPDATE)).body).toMatchObject({
    totalMoney: 330,
    payDetails: [{ payType: 1, amount: 330 }],
    operationRemark: '差价调整：已收 2640 -> 330，本次待退款 2310 JPY',
  })
})

test('a record that was filed before its order had an end is charged for its days when it is reopened', async ({
  app,
  office,
  page,
}) => {
  const [record] = (await office.rows<{ pickUpDetails: object[] }>('order-pick-up')).slice(-1)
  // Zero days and zero money, together with the missing return time and payments, make a record
  // that was never charged.
  const pickUpDetails = record?.pickUpDetails.map((line) => ({ ...line, rentDuration: 0, totalMoney: 0 }))
  const free = { returnTime: null, totalMoney: 0, pickUpDetails, payDetails: [] }
  await office.patch('order-pick-up', REJECTED.id, free)
  await app.open(EDIT_FORM)
  await answer(app, '是否需要ETC卡', '否')
  await input(app, '备注').fill('已核对')
  // The stored total of 0 has become 3520, four days at 880, so the first tap is stopped until a
  // way of paying is chosen.
  await tapSubmit(app)
  await app.expectToast('请选择支付方式')
  await expect(app.screen.getByText('金额已变化，之前为 0 JPY')).toBeVisible()
  await tick(app, '现金')
  await sendNewTotal(app, 3520)
  await app.expectRoute('/pages/form/success')
  expect((await app.lastCall(UPDATE)).body).toMatchObject({
    pickUpDetails: [{ projectType: 5, rentDuration: 4, totalMoney: 3520 }],
    payDetails: [paid(1, 3520)],
  })

  await page.goBack()
  // Reopened after the save, the new total is the filed one, so the notice about a change must be
  // gone.
  await expect(input(app, '实收金额')).toHaveValue('3520')
  await expect(app.screen.getByText('金额已变化')).toHaveCount(0)
})

test('a record moved to an end before its start leads to the start, which can be adjusted', async ({
  app,
  office,
  page,
}) => {
  // The end now lies before the start. Synchronising accepts it; only the submission refuses the
  // period.
  await office.patch('orders', 11, { endTime: dayAt(-9, '09:00') })
  await app.open(EDIT_FORM)
  await answer(app, '是否需要ETC卡', '否')
  await button(app, '同步最新订单还车时间并重算').click()
  await page.getByRole('button', { name: '确认同步' }).click()
  await tapSubmit(app)
  await app.expectToast('计费开始时间不能等于大于计费结束时间')
  // The toast alone would not show where to correct the period, so the form must also scroll to
  // the start.
  await expect(button(app, /^计费开始/)).toBeInViewport()
})

test('a record cannot be edited before the list that would price it is there', async ({ app }) => {
  await app.fail(EQUIPMENT, 'abort', { times: 1 })
  await app.open(EDIT_FORM)
  await expect(button(app, '重试')).toBeVisible()
  // Without the list there must be no way to submit, not just a warning beside the form.
  await expect(button(app, '提交')).toHaveCount(0)
  await button(app, '重试').click()
  await expect(input(app, '实收金额')).toHaveValue('2640')
})
