/*
 * Checks what becomes of a form's time when the app is hidden and shown again on a later morning.
 * The table-driven tests fill a form, let the clock jump, send, and compare the time in the
 * request body with that morning. The last test confirms a time in its picker first and expects it
 * to survive the same jump.
 */
import type { App } from './support/app.ts'
import { countWasherFluid, editorReady } from './support/erp.ts'
import { picker } from './support/formSteps.ts'
import { fillChange, fillPickUp, fillReturn } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { button, dialog } from './support/screen.ts'

const MORNING = '2031-05-06 05:58:09'
const STOCK_COUNT = '/pages/erp/stock/bill-edit?billType=check'

/**
 * The clock moves while the app is hidden, so the new time is already there when it is shown. With
 * its offset the string is 20:58:09 UTC on 5 May, which reads as MORNING nine hours ahead of UTC.
 */
async function passTheNight(app: App) {
  await app.hide()
  await app.page.clock.setFixedTime(`${MORNING.replace(' ', 'T')}+09:00`)
  await app.show()
}

// The stock count sends whole minutes, so 05:58:09 becomes 05:58:00 there, with a T in place of
// the blank.
for (const { name, route, fill, call, label, sent } of [
  {
    name: 'return',
    route: '/pages/form/return_car/save?order_id=MV260841003',
    fill: fillReturn,
    call: 'POST /form/order-return/create',
    label: '还车时间',
    sent: { returnTime: MORNING },
  },
  {
    name: 'pick-up',
    route: '/pages/form/get_car/save?order_id=MV260841001',
    fill: fillPickUp,
    call: 'POST /form/order-pick-up/create',
    label: '实际取车时间',
    sent: { realPickUpTime: MORNING },
  },
  {
    name: 'change of car',
    route: '/pages/form/change/save?car_id=3',
    fill: fillChange,
    call: 'POST /form/order-change/create',
    label: '换车时间',
    sent: { changeTime: MORNING },
  },
  {
    name: 'stock count',
    route: STOCK_COUNT,
    fill: countWasherFluid,
    call: 'POST /erp/stock-check/create',
    label: '盘点日期',
    sent: { checkTime: '2031-05-06T05:58:00' },
  },
]) {
  test(`a ${name} on a phone that lay in a pocket gets the time at which it is sent`, async ({ app }) => {
    await app.openAs('manager', route)
    await fill(app)
    await passTheNight(app)
    // Waiting for the new day keeps the tap below from sending a form that still holds the old
    // time.
    await expect(picker(app, label)).toContainText('2031-05-06')
    await button(app, /^(提交|创建.*)$/).click()
    await expect.poll(() => app.calls(call)).toHaveLength(1)
    expect((await app.lastCall(call)).body).toMatchObject(sent)
  })
}

test('a time that was confirmed as it stood stays', async ({ app }) => {
  await app.openAs('manager', STOCK_COUNT)
  await editorReady(app)
  const shown = () => Promise.all(['盘点日期', '盘点时间'].map((label) => picker(app, label).textContent()))
  await picker(app, '盘点时间').click()
  await button(dialog(app), '确认').click()
  const confirmed = await shown()
  await passTheNight(app)
  // The comparison below reads once and does not retry, so a late update has to land first.
  await app.settle()
  expect(await shown()).toEqual(confirmed)
})
