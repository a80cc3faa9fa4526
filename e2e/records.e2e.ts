/*
 * Checks the lists of filed forms: the reviewer's list, the record centre in its several modes and
 * the list for a single type. The tests put rows into the office, work the tabs and filters, and
 * compare the cards with the query of the last list call. The inserted rows are newer than the
 * seeded ones and numbered in order, so a row that is skipped, repeated or out of place can be
 * told from its plate.
 */
import { dayAt, dayText } from '../sandbox/core/time.ts'
import { filedBy, FormStatus } from '../sandbox/forms/family.ts'
import type { App } from './support/app.ts'
import { chooseAndConfirm } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, cards, pullDown, retryFailedPage, tab } from './support/screen.ts'

const CENTRE = '/pages/form/record/index'
const REVIEWER_LIST = '/pages/form/record/check'
const LIST_CALL = 'GET /form/base/page'

/**
 * The values come back as strings, whatever type the app used, hence '10' and 'false' in the
 * expectations.
 */
const lastQuery = async (app: App) => (await app.lastCall(LIST_CALL)).query

/** Records newer than any seeded one; the first is the latest. */
const newest = (count: number, status: number = FormStatus.pending) =>
  Array.from({ length: count }, (_, at) => ({
    ...filedBy('driver', dayAt(1, `12:${59 - at}`), status),
    carNumber: `TEST-${at + 10}`,
  }))

/**
 * Each round scrolls to the last card, which may load a further page, and looks for the text. The
 * short timeout makes the next round start soon, since the text may be several pages away.
 */
async function scrollUntil(app: App, text: string) {
  await expect(async () => {
    await cards(app).last().scrollIntoViewIfNeeded()
    await expect(app.screen.getByText(text)).toBeAttached({ timeout: 250 })
  }).toPass()
}

/**
 * Expects the reviewer's list to be open and ends there again, so calls can follow one another.
 */
async function approve(app: App, plate: string) {
  await cards(app, plate).click()
  await app.expectRoute('/pages/form/parking/detail')
  await button(app, '通过').click()
  await button(app, '确认').click()
  await expect(app.screen.getByText('审核已通过，你无需审核')).toBeVisible()
  await app.page.goBack()
  await app.expectRoute(REVIEWER_LIST)
}

test('the reviewer works through the parking records and misses none', async ({ app, office }) => {
  await office.insert('parking', newest(12))
  const count = (total: number) => app.screen.getByText(`共 ${total} 条`)
  await app.openAs('reviewer', REVIEWER_LIST)
  await expect(cards(app)).toHaveCount(10)
  // An exact comparison: a further parameter would fail it as well.
  expect(await lastQuery(app)).toEqual({
    pageNum: '1',
    pageNo: '1',
    pageSize: '10',
    formType: '0',
    'statuses[0]': '0',
    'statuses[1]': '1',
    'statuses[2]': '4',
  })

  await button(app, '筛选').click()
  await button(app, '选择表单').click()
  await app.screen.getByRole('option', { name: '车辆停放' }).click()
  await button(app, '确认').click()
  // Twelve inserted rows and four seeded ones.
  await expect(count(16)).toBeVisible()

  await test.step('a decided row leaves, and the total with it', async () => {
    // Both rows come from the first page, which is already loaded. That sets up the shift the next
    // step depends on.
    for (const plate of ['TEST-10', 'TEST-11']) {
      await approve(app, plate)
      await expect(cards(app, plate)).toHaveCount(0)
    }
    await expect(count(14)).toBeVisible()
  })

  await test.step('the rows that moved up on the server are still reached', async () => {
    // After two decisions the server counts 14 rows, and its second page of ten starts two rows
    // further down than before. Asking simply for page 2 would skip two records; ten of the twelve
    // test rows must still be found.
    await scrollUntil(app, '暂无更多')
    await expect(cards(app, 'TEST-')).toHaveCount(10)
  })

  await test.step('the other tab has both decisions, and a reset stays on it', async () => {
    await tab(app, '已审批').click()
    await expect(cards(app, 'TEST-')).toHaveText([/审核通过.*TEST-10/, /审核通过.*TEST-11/])
    await button(app, '筛选').click()
    await button(app, '重置').click()
    // The reset clears the form type but keeps the status that belongs to this tab.
    await expect.poll(() => lastQuery(app)).toMatchObject({ formType: '0', 'statuses[0]': '2' })
  })

  await test.step('an operator narrows the list at the tick', async () => {
    // The sheet must be gone before it is opened again.
    await expect(app.screen.getByRole('dialog')).toBeHidden()
    await button(app, '筛选').click()
    await button(app, /^操作人 /).click()
    await app.screen.getByRole('option', { name: '王 小明' }).click()
    // No confirmation is tapped: ticking the operator is enough to send the new query.
    await expect.poll(() => lastQuery(app)).toMatchObject({ 'userIds[0]': '5' })
  })
})

test('the record centre pages past hidden kinds and a failed page', async ({ app, office }) => {
  // These 25 rows are a day newer than the parking ones and of a kind the reviewer has no right
  // to. At ten a page they fill two pages and half of the third, so the list has to read on before
  // it can show a first card.
  await office.insert(
    'inspection',
    newest(25).map((row) => ({ ...row, createTime: dayAt(2) })),
  )
  await office.insert('parking', newest(22))
  await office.setRights('reviewer', { permissions: ['form:parking:query'] })
  await app.openAs('reviewer', `${CENTRE}?type=dynamic`)
  await expect(cards(app).first()).toContainText('TEST-10')

  // Stays in force until mend is called, so the failed page is still open while the filter is
  // used.
  const mend = await app.fail(LIST_CALL, 'abort')
  await scrollUntil(app, '加载失败，点击重试')
  await test.step('an order number that was typed but not applied reaches no later page', async () => {
    await button(app, '筛选').click()
    await app.screen.getByLabel('订单号').fill('MV')
    await button(app, '关闭').click()
  })
  mend()
  await retryFailedPage(app)
  await scrollUntil(app, '没有更多了')
  // An array is compared by number and order, so this rules out gaps, repeats and a wrong order
  // across the retried page.
  await expect(cards(app, 'TEST-')).toHaveText(newest(22).map(({ carNumber }) => new RegExp(carNumber)))
  // The 22 inserted records and two seeded ones, with none of the hidden kind among them.
  await expect(cards(app, '车辆停放')).toHaveCount(24)
  await expect(cards(app)).toHaveCount(24)
})

test('the record centre filters by tab, tag, store, kind and day', async ({ app, office }) => {
  await app.openAs('driver', `${CENTRE}?type=my`)
  await expect(app.screen.getByRole('heading', { name: '填写记录' })).toBeVisible()
  await expect(cards(app).first()).toContainText('田中 健太')
  expect(await lastQuery(app)).toEqual({
    pageNum: '1',
    pageNo: '1',
    pageSize: '10',
    status: '0',
    formType: '0',
    delProgress: 'false',
    'userIds[0]': '4',
  })

  await tab(app, '全部').click()
  await button(app, '筛选').click()
  // These are the user's own records, so there is no operator to choose; his id stays in the query
  // throughout.
  await expect(button(app, /^操作人/)).toHaveCount(0)
  await button(app, '处理中').click()
  // The tag takes effect at once, before the sheet is confirmed.
  await expect(cards(app)).toHaveText([/事故登记\s*处理中/])

  const stores = await office.rows<{ storeName: string }>('stores')
  await chooseAndConfirm(
    app,
    '门店',
    stores.slice(0, 3).map(({ storeName }) => storeName),
  )
  await expect(button(app, /^门店 /)).toHaveText(/已选\s*3\s*个门店/)
  await button(app, /^表单类型 /).click()
  await app.screen.getByRole('option', { name: '事故登记' }).click()
  await button(app, '未上传').click()
  await button(app, '昨天').click()
  await button(app, '确认筛选').click()
  // The combined filters match nothing. What counts here is that each of them reaches the query.
  await expect(app.screen.getByText('暂无数据')).toBeVisible()
  await expect
    .poll(() => lastQuery(app))
    .toMatchObject({
      'statuses[0]': '1',
      'storeIds[2]': '3',
      delProgress: 'true',
      formType: '6',
      needJianJiShu: 'true',
      hasJianJiShuUpload: '0',
      startTime: dayText(-1),
      endTime: dayText(-1),
    })

  await button(app, '筛选').click()
  await button(app, '重置').click()
  await expect(cards(app)).toHaveCount(10)
  // Comparing the names alone shows that the filters are gone from the query rather than sent
  // empty. The user's id must remain.
  expect(
    Object.keys(await lastQuery(app))
      .sort()
      .join(),
  ).toBe('delProgress,formType,pageNo,pageNum,pageSize,userIds[0]')

  await test.step('accident repairs have neither tabs nor badges', async () => {
    await app.open(`${CENTRE}?form_type=14`)
    await expect(app.screen.getByRole('heading', { name: '事故修车', level: 1 })).toBeVisible()
    await expect(cards(app)).toHaveCount(1)
    await expect(app.screen.getByText('待审核')).toHaveCount(0)
  })
})

test("the centre's review mode lists what the user may review, by car and by person", async ({
  app,
  office,
}) => {
  // Without a name it matches any option, which works for a click only once a search has left a
  // single one.
  const option = (name?: string) => app.screen.getByRole('option', { name })
  const car = (await office.rows<{ id: number; carNumber: string }>('cars')).find(({ id }) => id === 7)
  // Only parking carries the reviewer right. The right to query inspections must not bring them
  // into the review list.
  await office.setRights('reviewer', {
    permissions: ['form:parking:reviewer', 'form:inspection:query', 'system:order:query'],
  })
  await app.openAs('reviewer', `${CENTRE}?type=check`)
  await expect(app.screen.getByRole('heading', { name: '审核中心' })).toBeVisible()
  await expect(cards(app)).toHaveText([/车辆停放/, /车辆停放/])

  await test.step('a pull brings what was filed meanwhile', async () => {
    await office.insert('parking', newest(1))
    await pullDown(app)
    await expect(cards(app)).toHaveText([/TEST-10/, /田中 健太/, /王 小明/])
  })

  await test.step('a choice counts what the search hides, and is dropped unless confirmed', async () => {
    await button(app, '筛选').click()
    await button(app, /^操作人 /).click()
    await option('田中 健太').click()
    await app.screen.getByPlaceholder('搜索操作人').fill('小明')
    await option().click()
    // The first person is hidden by the search but still chosen, so the button counts two.
    await button(app, '确定 (2)').click()
    await button(app, '操作人 田中 健太、王 小明').click()
    // Clearing and closing without a confirmation must leave both names in place.
    await button(app, '清空').last().click()
    // The filter sheet beneath has a close button too; the last one belongs to the picker.
    await button(app, '关闭').last().click()
    await expect(button(app, '操作人 田中 健太、王 小明')).toBeVisible()
  })

  await button(app, /^车牌号 /).click()
  await option(car?.carNumber).click()
  await expect(cards(app)).toHaveText([/王 小明/])
  // The car is added to the two operators, and only one of the three listed records fits.
  expect(await lastQuery(app)).toMatchObject({ carId: '7', 'userIds[0]': '4', 'userIds[1]': '5' })
})

test('the per-type list follows its query only where that names a form', async ({ app }) => {
  const open = (query: { value?: string; path?: string; statuses?: string }) => {
    // A query that works by itself. Each case replaces one part, so a refusal can only come from
    // that part.
    const sound = { label: 'Parking', value: 'fetchParking', path: '/pages/form/parking/detail' }
    return app.open(`/pages/form/record/list?${new URLSearchParams({ ...sound, ...query })}`)
  }
  await app.signIn('driver')

  // Every plain object inherits a constructor, so looking the name up without a check would find
  // something. The second case names a page that is no form.
  for (const hostile of [{ value: 'constructor' }, { path: '/pages/common/webview/index' }]) {
    await open(hostile)
    await expect(app.screen.getByText('暂无数据')).toBeVisible()
  }
  // The names are rejected before any form is requested, so the empty list is not the server's
  // answer.
  expect(app.calls('GET /form/*')).toEqual([])

  await open({ value: 'fetchCondition' })
  await expect(cards(app)).toHaveCount(3)
  // A list of statuses that cannot be parsed is ignored and all eight records appear; the
  // well-formed one leaves a single record.
  await open({ statuses: '[3' })
  await expect(cards(app)).toHaveCount(8)
  await open({ statuses: '[3]' })
  await expect(cards(app)).toHaveText([/Parking\s*审核不通过/])
  await cards(app).click()
  await expect(app.screen.getByText('料金看板の写真が読めません')).toBeVisible()
})
