/*
 * Drives the car pages as a manager, and the car menu as a driver, and checks two sides of each
 * step: what the screen shows and what the page sent. The app fixture opens pages, breaks or holds
 * calls and keeps a record of them; office reads and changes the data behind the server. Faults
 * and holds are set up before the tap that triggers the call, and recorded queries are read only
 * after the screen or a poll shows that the call has gone out.
 */
import type { Car } from '../sandbox/firm/cars.ts'
import type { App } from './support/app.ts'
import { choose, chooseAndConfirm, field, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button, cards, dialog, pullDown, scrollToEnd, tab, tap } from './support/screen.ts'

const DASHBOARD = '/pages/mine/car/manage'
const COUNTS = 'GET /car/manager/statistics'
const CARS = 'GET /car/manager/page'

/**
 * Anchored and open about the number, so the same tile is found before and after its count
 * changes: "17 闲置中" and "18 闲置中" both match.
 */
const tile = (app: App, name: string) => button(app, new RegExp(`^\\d+ ${name}$`))

test('a status edit moves the counts of the dashboard', async ({ app, office }) => {
  await app.openAs('manager', ORDER_LIST)
  await tap(app, '车辆管理')
  await expect(tile(app, '闲置中')).toContainText('17')
  await tile(app, '自用').click()
  await expect(tab(app, '1 自用')).toHaveAttribute('aria-selected', 'true')
  await cards(app, '停留时长').click()
  await button(app, '更新车辆状态').click()
  await expect(button(app, '自用')).toHaveAttribute('aria-pressed', 'true')

  await test.step('a rejected update marks the old status again and keeps the rest', async () => {
    // Good for one call only, so the second save further down gets through to the server.
    await app.fail('PUT /car/manager/update', { body: { code: 400, msg: '车辆已锁定' } }, { times: 1 })
    await button(app, '闲置中').click()
    await app.screen.getByLabel('备注').fill('社用を終了')
    await app.choosePhotos(button(field(app, '照片'), '从相册选择'))
    await expect(button(app, '删除')).toBeVisible()
    await button(app, '更新状态').click()
    await app.expectToast('车辆已锁定')
    await expect(button(app, '自用')).toHaveAttribute('aria-pressed', 'true')
  })

  // Read before the accepted save: afterwards this car has status 0 and the search for status 8
  // would miss it. Its fields fill the expected body, which shows that an update sends the whole
  // record and not just the changed fields.
  const before = (await office.rows<Car>('cars')).find(({ status }) => status === 8)
  // Only the status is chosen again. The remark and the photo in the body below are those entered
  // before the rejection.
  await button(app, '闲置中').click()
  await button(app, '更新状态').click()
  await app.expectToast('修改车辆状态成功')
  expect((await app.lastCall('PUT /car/manager/update')).body).toEqual({
    ...before,
    status: 0,
    remark: '社用を終了',
    photo: [expect.stringContaining('images/carStatus/')],
  })

  await app.expectRoute('/pages/mine/car/detail')
  const entry = app.screen.getByRole('listitem').first()
  await expect(entry).toContainText('把 "车辆状态" 由【自用】改为 【闲置中】')
  await expect(entry).toContainText('备注：社用を終了')
  await expect(button(entry, '照片 1')).toBeVisible()
  // Going back from the detail page lands on the list and then the dashboard, so the edit page
  // must not stay in the history after a save.
  for (const below of ['/pages/mine/car/status', DASHBOARD]) {
    await app.page.goBack()
    await app.expectRoute(below)
  }
  // One car moved: 17 + 1 = 18 idle, and 1 - 1 = 0 in the other tile.
  await expect(tile(app, '闲置中')).toContainText('18')
  await expect(tile(app, '自用')).toContainText('0')

  // This fault has no limit, so the refresh cannot succeed; the counts already on show have to
  // stay.
  await app.fail(COUNTS, 'abort')
  await pullDown(app)
  await app.expectToast(/网络连接异常/)
  await expect(tile(app, '闲置中')).toContainText('18')
})

test('the status edit offers nothing to send until its car has been read', async ({ app }) => {
  await app.signIn('manager')
  // Each fault is spent by the opening in its own round, which is why the retry after the loop
  // succeeds.
  for (const fault of ['abort', { status: 403 }] as const) {
    await app.fail('GET /car/manager/get', fault, { times: 1 })
    await app.open('/pages/mine/car/edit_status?id=1')
    await expect(button(app, '重试')).toBeVisible()
    await expect(button(app, '更新状态')).toBeHidden()
  }
  await button(app, '重试').click()
  await button(app, '更新状态').click()
  expect((await app.lastCall('PUT /car/manager/update')).body).toMatchObject({
    id: 1,
    status: 0,
    remark: null,
    photo: [],
  })
})

test("the dashboard's filters narrow the counts and go on to the list, but for the months", async ({
  app,
}) => {
  await app.openAs('manager', DASHBOARD)
  await button(app, '车库').click()
  // The order of the taps matters: the ids are sent in that order, so 羽田 becomes garageIds[0] = 2
  // and 成田 garageIds[1] = 1.
  for (const name of ['羽田', '成田']) await app.screen.getByRole('option', { name }).click()
  await button(app, '确定 (2)').click()
  await expect(tile(app, '全部')).toContainText('13')
  await expect(app.screen.getByText('千葉県成田市取香 500、東京都大田区羽田 5-3-1')).toBeVisible()

  await button(app, '筛选').click()
  await button(field(app, '创建时间'), /^结束月份/).click()
  await button(dialog(app, '结束月份'), '确认').click()
  await choose(app, '保险公司', 'みなと損害保険')
  // Nobody touched this picker; choosing an insurer has set it, and isInsurance goes out as 1
  // along with the company.
  await expect(picker(app, '是否购买保险')).toContainText('已购买')
  await app.fail(COUNTS, 'abort', { times: 1 })
  await button(app, '确认筛选').click()
  await app.expectToast(/网络连接异常/)
  // Looked up inside the dialog, which proves that the failed request left it open with its
  // choices.
  await button(dialog(app, '更多筛选'), '确认筛选').click()
  await expect(dialog(app, '更多筛选')).toBeHidden()
  const handedOn = { 'garageIds[0]': '2', 'garageIds[1]': '1', isInsurance: '1', insuranceCompanyId: '1' }
  const month = { createTimeEnd: expect.stringMatching(/^\d{4}-\d\d$/) }
  expect((await app.lastCall(COUNTS)).query).toEqual({ ...handedOn, ...month })

  await tile(app, '全部').click()
  await expect(cards(app, 'みなと損害保険')).toHaveCount(5)
  // An exact comparison: the list gets the garages and the insurance filters, but no
  // createTimeEnd.
  expect((await app.lastCall(CARS)).query).toEqual({ ...handedOn, pageNum: '1', pageNo: '1', pageSize: '15' })
  await button(app, '筛选').click()
  await button(app, '重置').click()
  // The reset drops the insurance filter but not the garages, so the list returns to the 13 cars
  // the dashboard counted for these two. They fit on one page of 15.
  await expect(tab(app, '13 全部')).toBeVisible()
  await expect(cards(app)).toHaveCount(13)

  // Chosen and not confirmed, a filter narrows neither the list nor its counts.
  await button(app, '筛选').click()
  await choose(app, '轮胎类型', '雪地胎')
  await button(dialog(app, '更多筛选'), '关闭').click()
  await tab(app, '闲置中').click()
  await expect.poll(() => app.calls(CARS).at(-1)?.query).toMatchObject({ status: '0' })
  // Counted before the app is hidden, so the poll below waits for a new request. Without it the
  // last recorded call could be one made before the filter was chosen, and the check would prove
  // nothing.
  const counted = app.calls(COUNTS).length
  await app.hide()
  await app.show()
  await expect.poll(() => app.calls(COUNTS).length).toBeGreaterThan(counted)
  for (const pattern of [CARS, COUNTS]) expect(app.calls(pattern).at(-1)?.query).not.toHaveProperty('carTyre')

  await app.page.goBack()
  await expect
    .poll(() => app.calls(COUNTS).at(-1)?.query)
    .toEqual({ ...handedOn, ...month, isInsurance: undefined })
})

test('the plate search says when it has no plates, and tries again', async ({ app }) => {
  // The returned function lifts the fault, so the second tap has to ask the server again to find
  // any plates.
  const mend = await app.fail('GET /car/manager/tree', 'abort')
  await app.openAs('manager', DASHBOARD)
  await tap(app, '搜索车牌号')
  await app.expectToast('车牌列表加载失败，请重试')
  mend()
  await tap(app, '搜索车牌号')
  await app.screen.getByRole('option', { name: '12-34' }).click()
  await expect(app.screen.getByRole('heading', { name: '成田 500 わ 12-34' })).toBeVisible()
})

test('a list pages on, and shows no late cars of the tab before', async ({ app }) => {
  // "%5B1" decodes to "[1", an array that is never closed; the list must still open with a full
  // page of 15.
  await app.openAs('manager', '/pages/mine/car/status?status=999&garage=%5B1&group=7')
  await expect(cards(app)).toHaveCount(15)
  const second = await app.hold(CARS, { times: 1 })
  await scrollToEnd(app)
  // The request for the second page has to be under way before the tab changes, or there would be
  // no late reply to test.
  await second.arrived
  await tab(app, '出租中').click()
  await expect(cards(app, '累计时长')).toHaveCount(8)
  second.release()
  await pullDown(app)
  // Waiting for the fifth call keeps the count below from passing before the refresh has been
  // asked for. Eight cards then mean that nothing of the held page was added.
  await expect.poll(() => app.calls(CARS)).toHaveLength(5)
  await expect(cards(app)).toHaveCount(8)
})

test('availability answers for a range, and keeps its days when a later question fails', async ({ app }) => {
  const DAYS = 'GET /car/manager/freeCar'
  await app.openAs('manager', '/pages/mine/index')
  await tap(app, '车辆统计')
  await expect(cards(app)).toHaveCount(14)
  const today = await cards(app).first().getByRole('heading').innerText()
  // Without a range only the start is sent, and it equals the heading of the first day.
  expect((await app.lastCall(DAYS)).query).toEqual({ getStartTime: today })

  await button(app, '筛选').click()
  await chooseAndConfirm(app, '车库位置', ['新宿', '成田'])
  await button(app, '下周').click()
  await button(app, '确认筛选').click()
  await expect(cards(app)).toHaveCount(7)
  // Taken from the last question that was answered; the range on show after the failure is
  // compared with these two dates.
  const { garageIds, getStartTime, getEndTime } = (await app.lastCall(DAYS)).query
  expect(garageIds).toBe('3,1')
  await expect(app.screen.getByRole('main').getByText('新宿車庫, 成田空港車庫')).toBeVisible()

  await app.fail(DAYS, 'abort')
  await button(app, '筛选').click()
  await button(app, '重置').click()
  await app.expectToast('获取数据失败')
  await expect(cards(app)).toHaveCount(7)
  await expect(app.screen.getByText(`${getStartTime} 至 ${getEndTime}`)).toBeVisible()
})

test('the car menu lists the forms that the user may file', async ({ app, office }) => {
  await office.setRights('driver', { permissions: ['car:manager:query', 'form:parking:create'] })
  await app.openAs('driver', '/pages/mine/carMenu')
  const entries = app.screen.getByRole('main').getByRole('button')
  // A list of texts also fixes the number of entries, so the right to query cars adds none of its
  // own.
  await expect(entries).toHaveText(['车辆停放'])
  await entries.click()
  await app.expectRoute('/pages/form/parking/save')
})
