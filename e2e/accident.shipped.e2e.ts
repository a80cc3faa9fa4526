/*
 * Checks that without the advanced features the accident's page and form do not mention estimates,
 * while an edit still sends back the stored flag.
 */
import { field } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, row } from './support/screen.ts'

test('without the advanced features an accident knows no estimate, and keeps what it holds', async ({
  app,
  office,
}) => {
  await office.patch('order-accident', 2, { needJianJiShu: 1 })
  await app.openAs('admin', '/pages/form/accident/detail?id=2')
  await expect(row(app, '事故类型')).toHaveText('单方事故')
  await button(app, '添加 后续').click()
  await answerDialog(app, '提交')
  await app.expectToast('请输入后续动态内容')
  await expect(app.screen).not.toContainText(/见积书|车检证|资料/)
  await answerDialog(app, '取消')

  await button(app, '修改').click()
  await expect(field(app, '发票明细')).toBeVisible()
  await expect(app.screen).not.toContainText(/见积书|车检证/)
  await button(app, '修改').click()
  // The flag was stored as 1 and goes out as true, although no text on the form speaks of it.
  expect((await app.lastCall('PUT /form/order-accident/update')).body).toMatchObject({
    needJianJiShu: true,
    payDetails: [{ amount: 33_000 }],
    status: 0,
  })
})
