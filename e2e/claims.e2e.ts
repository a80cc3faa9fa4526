/*
 * Tests of the drafts that the expense, commission and reimbursement forms keep on a phone. A test
 * types into a form, opens it again with another car, order, type or user in the address, and
 * checks which values come back. The seeded orders supply valid order numbers.
 */
import { dayText } from '../sandbox/core/time.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import { choose, input, picker, pickTime, tick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'

test("one expense draft serves all of its user's cars, and an unticked head keeps what was typed", async ({
  app,
}) => {
  const total = input(app, '报销总金额')
  await app.openAs('driver', '/pages/form/expense/save?car_id=3&car_number=成田')
  await tick(app, '清洁物品类')
  await input(app, '清洁物品类 金额').fill('1200')
  await tick(app, '其他')
  await input(app, '其他 金额').fill('300')
  await tick(app, '其他')
  // Unticking takes the 300 out of the total but not out of the field: ticking again gives 1200 +
  // 300 = 1500 without retyping.
  await expect(total).toHaveValue('1200')
  await tick(app, '其他')
  await expect(total).toHaveValue('1500')
  const day = `${dayText().slice(0, 4)}-03-02`
  await picker(app, '报销日期').click()
  await pickTime(app, day)

  await app.open('/pages/form/expense/save')
  // Without a car in the address the same draft appears, with the car still to be chosen. Changing
  // 300 to 400 makes the total 1600, which shows that the 1200 came back too.
  await expect(picker(app, '车牌号')).toHaveText('请选择')
  await expect(picker(app, '报销日期')).toHaveText(day)
  await input(app, '其他 金额').fill('400')
  await expect(total).toHaveValue('1600')

  // On the same phone.
  await app.openAs('manager', '/pages/form/expense/save')
  await expect(total).toHaveValue('0')
  await app.openAs('driver', '/pages/form/expense/save')
  await expect(total).toHaveValue('1600')
})

test('a commission offers orders only for a fixed car, and its draft follows the order', async ({
  app,
  office,
}) => {
  const order = (await office.rows('orders')).find(({ orderId }) => orderId === orderNumber(15))
  const car = `car_id=${String(order?.carId)}&car_number=成田`
  await app.openAs('driver', '/pages/form/commission/save')
  // The two pickers swap roles: a car in the address fixes the car and opens the choice of orders.
  await expect(picker(app, '订单号')).toBeDisabled()
  await expect(picker(app, '车牌号')).toBeEnabled()

  await app.open(`/pages/form/commission/save?${car}`)
  await expect(picker(app, '车牌号')).toBeDisabled()
  await choose(app, '订单号', orderNumber(15))
  await input(app, '提成总金额').fill('800')

  await app.open(`/pages/form/commission/save?${car}&order_id=${orderNumber(14)}`)
  // Order 14 must start empty, and visiting it must not cost order 15 its 800.
  await expect(input(app, '提成总金额')).toHaveValue('')
  await app.open(`/pages/form/commission/save?${car}&order_id=${orderNumber(15)}`)
  await expect(input(app, '提成总金额')).toHaveValue('800')
})

test("a claim begun for one task is neither offered in another's nor wiped by it", async ({ app }) => {
  const open = (order: number, type: number) =>
    app.open(
      `/pages/form/reimbursement/save?order_id=${orderNumber(order)}&type=${type}&car_id=3&car_number=成田`,
    )
  const fuel = input(app, '加油报销')
  await app.signIn('driver')
  await open(3, 1)
  await fuel.fill('4000')
  // First the same order with another type, then the same type with another order, so each half of
  // the pair is tried alone. The note typed there gives those claims content of their own, which
  // must not replace the 4000.
  for (const [order, type] of [
    [3, 2],
    [5, 1],
  ] as const) {
    await open(order, type)
    await expect(fuel).toHaveValue('')
    await input(app, '备注').fill('駐車券')
  }
  await open(3, 1)
  await expect(fuel).toHaveValue('4000')
})
