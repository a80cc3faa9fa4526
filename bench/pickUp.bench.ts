import { addPhotos, input, tick } from '../e2e/support/formSteps.ts'
import { confirmOrder, fillProcedures } from '../e2e/support/handoverSteps.ts'
import { test } from '../e2e/support/index.ts'
import { card } from '../e2e/support/orders.ts'
import { ORDER_LIST } from '../e2e/support/pages.ts'
import { button } from '../e2e/support/screen.ts'
import { repeat, report, reportTimes } from './support/results.ts'
import { pause, slowed, timeKey } from './support/stopwatch.ts'

test.beforeEach(({ app }) => app.signIn('driver'))

test('typing', async ({ app, page }) => {
  await app.open('/pages/form/get_car/save?order_id=MV260841001')
  await confirmOrder(app)
  // One photo in each of four fields, and 36 more.
  await fillProcedures(app)
  for (const label of ['证件上传', '车辆照片', '车伤照片', '玻璃照片']) await addPhotos(app, label, 9)
  for (const name of ['チャイルドシート', 'スマホホルダー', '现金', '客户欠款']) await tick(app, name)

  const fields = { remark: '备注', discount: '申请金额', 'cash amount': '现金' }
  for (const [name, label] of Object.entries(fields)) {
    await input(app, label).fill('1')
    await pause(page)
    const times = await slowed(page, () =>
      repeat(15, (index) => timeKey(page, index % 2 ? 'Backspace' : '2')),
    )
    reportTimes(`Keystroke in a pick-up with 40 photos: ${name}`, times, 50)
  }
})

test('heap', async ({ app, page }) => {
  const session = await page.context().newCDPSession(page)

  async function heapAfterVisits(count: number) {
    await repeat(count, async () => {
      await button(card(app, 1, '取'), '确认取车').click()
      await app.screen.getByText('チャイルドシート').last().waitFor()
      await page.goBack()
      await app.expectRoute(ORDER_LIST)
    })
    await pause(page)
    await session.send('HeapProfiler.collectGarbage')
    return (await session.send('Runtime.getHeapUsage')).usedSize / 1e6
  }

  await app.open(ORDER_LIST)
  const third = await heapAfterVisits(3)
  const last = await heapAfterVisits(27)
  report({
    work: 'Heap growth, 3rd to 30th visit of the pick-up form',
    value: (last / third - 1) * 100,
    budget: 10,
    unit: '%',
    detail: `${third.toFixed(2)} MB to ${last.toFixed(2)} MB`,
  })
})
