/*
 * Times keystrokes in a pick-up form that holds 40 photos, to show whether typing slows down with
 * a full form. The form is filled once, and then three fields are measured one after another with
 * 15 keys each.
 */
import { addPhotos, input, tick } from '../e2e/support/formSteps.ts'
import { confirmOrder, fillProcedures } from '../e2e/support/handoverSteps.ts'
import { test } from '../e2e/support/index.ts'
import { repeat, reportTimes } from './support/results.ts'
import { pause, slowed, timeKey } from './support/stopwatch.ts'

test('typing', async ({ app, page }) => {
  await app.openAs('driver', '/pages/form/get_car/save?order_id=MV260841001')
  await confirmOrder(app)
  // One photo in each of four fields, and 36 more.
  await fillProcedures(app)
  for (const label of ['证件上传', '车辆照片', '车伤照片', '玻璃照片']) await addPhotos(app, label, 9)
  for (const name of ['チャイルドシート', 'スマホホルダー', '现金', '客户欠款']) await tick(app, name)

  // The keys go into the report's titles, the values are the labels by which the form's fields are
  // found.
  const fields = { remark: '备注', discount: '申请金额', 'cash amount': '现金' }
  for (const [name, label] of Object.entries(fields)) {
    await input(app, label).fill('1')
    await pause(page)
    // Typing 2 and deleting it in turn moves the field between 1 and 12, so it neither grows nor
    // becomes empty during the 15 keys.
    const times = await slowed(page, () =>
      repeat(15, (index) => timeKey(page, index % 2 ? 'Backspace' : '2')),
    )
    reportTimes(`Keystroke in a pick-up with 40 photos: ${name}`, times, 50)
  }
})
