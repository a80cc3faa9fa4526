import { answer, input, photosOf, submitForm, tapSubmit, tick } from './support/formSteps.ts'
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
  await app.open(`/pages/form/get_car/save?order_id=${REJECTED.orderId}`)
  await app.expectRoute('/pages/form/get_car/update')
  await answer(app, '是否需要ETC卡', '否')
  const { photo } = (await office.rows<{ photo: string[] }>('order-pick-up')).at(-1) ?? { photo: [] }
  await photosOf(app, '车辆照片').first().click()
  await button(app, '同步最新订单还车时间并重算').click()
  await expect(page.getByText('同步后待补收 880 JPY')).toBeVisible()
  await page.getByRole('button', { name: '确认同步' }).click()
  await tick(app, 'QR')
  await expect(input(app, 'QR')).toHaveValue('880')

  await tick(app, 'ETCカード')
  await expect(app.screen.getByText('当前待补收 330 JPY')).toBeVisible()
  await tick(app, 'ETCカード')

  await app.fail(UPDATE, { status: 500 }, { times: 1 })
  await tapSubmit(app)
  await app.expectToast('网络连接异常 请稍后再试!')
  await submitForm(app)

  const order = (await office.rows('orders')).find(({ orderId }) => orderId === REJECTED.orderId)
  expect(app.calls(UPDATE)).toHaveLength(2)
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
})

test('a record cannot be saved until it has been priced', async ({ app }) => {
  await app.fail(EQUIPMENT, 'abort', { times: 1 })
  await app.open(EDIT_FORM)
  await expect(button(app, '重试')).toBeVisible()
  await expect(button(app, '提交')).toHaveCount(0)
  await button(app, '重试').click()
  await expect(input(app, '实收金额')).toHaveValue('2640')
})
