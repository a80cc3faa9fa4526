/*
 * Opens one car's detail page, corrects fields on it and compares the request body, the rows on
 * screen and the sandbox's own record. A fix sends the whole car, not just the changed field, so
 * the tests with overlapping, refused or late fixes check that none of them overwrites another.
 * Most steps share car 6 and the update call, which the tests hold, fail or read back to set the
 * order of events.
 */
import type { Car } from '../sandbox/firm/cars.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { button, dialog, row, tap } from './support/screen.ts'

/** Another company's car, on summer tyres and not insured. */
const LENT_CAR = '/pages/mine/car/detail?id=6'
const UPDATE = 'PUT /car/manager/update'

const logEntries = (app: App) => app.screen.getByRole('listitem')
const tyreWarning = (app: App) => app.screen.getByText('请将外借车更换下来的轮胎')

/**
 * Returns when the sheet has closed, not when the server has answered. Callers that need the
 * result wait for the toast themselves, and fixTwice relies on the first call still being open
 * here.
 */
async function fix(app: App, label: string, name: string) {
  await button(app, `修正${label}`).click()
  const sheet = dialog(app, label)
  await sheet.getByRole('option', { name }).click()
  await button(sheet, '确认').click()
  await expect(sheet).toBeHidden()
}

type Fix = [label: string, name: string]

/** The second fix is made while the first is on its way. */
async function fixTwice(app: App, first: Fix, second: Fix) {
  // The hold is laid before the first fix and takes one call, so the first fix waits while the
  // second passes. Awaiting arrived keeps the second fix from starting before the first request is
  // out.
  const reply = await app.hold(UPDATE, { times: 1 })
  await fix(app, ...first)
  await reply.arrived
  await fix(app, ...second)
  reply.release()
  await app.expectToast('修正成功')
  await app.expectToast('修正成功')
}

test.beforeEach(({ app }) => app.signIn('manager'))

test('fixes send the whole car, and the log shows them with their source', async ({ app, office }) => {
  // The page does not know this extra field. The toEqual on the request body below fails if the
  // app rebuilds the car from the fields it knows and drops this one.
  const car = await office.patch<Car>('cars', 6, { unknownToTheApp: [1] })
  await app.open(LENT_CAR)

  await button(app, '修正车台番号').click()
  await app.screen.getByPlaceholder('请输入车台番号').fill('DROPPED')
  await button(app, '取消').click()
  await fix(app, '轮胎类型', '雪地胎')
  await app.expectToast('修正成功')
  expect((await app.lastCall(UPDATE)).body).toEqual({ ...car, carTyre: 1 })
  await expect(tyreWarning(app)).toBeVisible()

  await button(app, '修正车检日').click()
  // Without exact, '5' would match the cells 15 and 25 as well.
  await dialog(app).getByRole('gridcell', { name: '5', exact: true }).click()
  await button(app, '确认').click()
  await app.expectToast('修正成功')
  // Keeps year and month, so '2031-04-18 00:00:00' gives '2031-04'. The request then holds
  // '2031-04-05 00:00:00', while the row has no leading zeros and reads '2031-4-5'.
  const month = car.inspectionDay.slice(0, 7)
  expect((await app.lastCall(UPDATE)).body).toEqual({
    ...car,
    carTyre: 1,
    inspectionDay: `${month}-05 00:00:00`,
    carTyreUpdateTime: expect.any(String),
    updateTime: expect.any(String),
  })
  await expect(row(app, '车检日期')).toHaveText(`${month.replace('-0', '-')}-5`)

  await fix(app, '保险公司', '北斗')
  await expect(row(app, '保险公司')).toHaveText('北斗自動車共済')
  await expect(app.screen.getByText('已购保险')).toBeVisible()

  await app.open(LENT_CAR)
  const entry = logEntries(app).filter({ hasText: '把 "轮胎" 由【夏胎】改为【雪地胎】' })
  await expect(entry).toContainText('操作来源：App/H5 / App车辆详情 / 修正轮胎类型')
  await expect(entry).toContainText('佐藤 美咲')
  await expect(tyreWarning(app)).toBeHidden()
})

test('a refused fix rolls back, and no later one carries it', async ({ app }) => {
  await app.open(LENT_CAR)
  const mend = await app.fail(UPDATE, { status: 403 })
  await fix(app, '保险公司', '北斗')
  await app.expectToast(/权限/)
  await expect(app.screen.getByText('未购保险')).toBeVisible()
  await fix(app, '轮胎类型', '雪地胎')
  await app.expectToast(/权限/)
  await expect(row(app, '轮胎类型')).toContainText('夏胎')
  await expect(tyreWarning(app)).toBeHidden()

  await button(app, '修正车台番号').click()
  await app.screen.getByPlaceholder('请输入车台番号').fill('KF2P-1')
  await button(app, '确认').click()
  await app.expectToast(/权限/)
  await expect(row(app, '车台番号')).toHaveText('KF2P-2042585')
  mend()
  // The dialog has stayed open with the typed number after the refusal, so confirming again is
  // enough.
  await button(app, '确认').click()
  await expect(row(app, '车台番号')).toHaveText('KF2P-1')
  // Tyre and insurance must be sent with their values from before the two refused fixes.
  expect((await app.lastCall(UPDATE)).body).toMatchObject({
    engineNumber: 'KF2P-1',
    carTyre: 2,
    isInsurance: 0,
    insuranceCompanyId: null,
  })
})

test('a fix that is answered late does not undo the one made after it', async ({ app }) => {
  await app.open(LENT_CAR)
  const first = await app.hold(UPDATE, { times: 1 })
  await fix(app, '轮胎类型', '雪地胎')
  await first.arrived
  await fix(app, '轮胎类型', '无')
  await expect(row(app, '轮胎类型')).toHaveText(/^-/)
  first.release()
  await app.expectToast('修正成功')
  await app.expectToast('修正成功')
  await expect(row(app, '轮胎类型')).toHaveText(/^-/)
})

test('a fix made while another is on its way leaves that one as it is', async ({ app, office }) => {
  await app.open(LENT_CAR)
  await fixTwice(app, ['轮胎类型', '雪地胎'], ['保险公司', '北斗'])
  // Read from the sandbox's record, not from the screen: a second body built from the car as it
  // was before the first fix would put carTyre back to 2.
  expect((await office.rows<Car>('cars')).find(({ id }) => id === 6)).toMatchObject({
    carTyre: 1,
    isInsurance: 1,
  })
})

test('a late insurer fix does not put its name over the later one', async ({ app }) => {
  await app.open(LENT_CAR)
  await fixTwice(app, ['保险公司', '北斗'], ['保险公司', 'みなと'])
  await expect(row(app, '保险公司')).toHaveText('みなと損害保険')
})

test('a read that is older than a fix does not bring the old value back', async ({ app }) => {
  await app.open(LENT_CAR)
  await button(app, '修正车台番号').click()
  const read = await app.hold('GET /car/manager/get', { times: 1 })
  // Hiding and showing the page makes it read the car again, and that answer is kept back until
  // the number has been changed.
  await app.hide()
  await app.show()
  await read.arrived
  await app.screen.getByPlaceholder('请输入车台番号').fill('KF2P-1')
  await button(app, '确认').click()
  await app.expectToast('修正成功')
  read.release()
  // This fix serves as a probe: its body carries the whole car, and so shows which engineNumber
  // the page holds after the late read.
  await fix(app, '轮胎类型', '雪地胎')
  await app.expectToast('修正成功')
  expect((await app.lastCall(UPDATE)).body).toMatchObject({ engineNumber: 'KF2P-1', carTyre: 1 })
})

test('a long log is drawn as it is read', async ({ app, office }) => {
  const entries = Array.from({ length: 60 }, (_, index) => ({
    carId: 6,
    remark: `メモ${index}`,
    operTime: [2099, 1, 1],
  }))
  await office.insert('carLogs', entries)
  await app.open(LENT_CAR)
  await expect(logEntries(app)).toHaveCount(4)
  await tap(app, '展开')
  const log = app.screen.getByRole('list', { name: '车辆日志' })
  // Scrolling to the end brings in more entries and with them a new end, so the scroll is repeated
  // until the count fits: the 60 added here and two more.
  await expect(async () => {
    await log.evaluate((box) => box.scrollTo(0, box.scrollHeight))
    expect(await logEntries(app).count()).toBe(62)
  }).toPass({ intervals: [50] })
})

test("a form's plate opens its car, which a mere reader cannot change", async ({ app, office }) => {
  await office.setRights('driver', { permissions: ['car:manager:query', 'form:parking:query'] })
  await app.openAs('driver', '/pages/form/parking/detail?id=1')
  await button(app, '成田 500 わ 12-34').click()
  await expect(row(app, 'ETC卡号')).toHaveText('8020-1100-4500-1001')
  // An array demands these three buttons in this order and no others, so a 修正 button would fail
  // the test.
  await expect(app.screen.getByRole('main').getByRole('button')).toHaveText(['展开', '', '车辆使用档案'])
})
