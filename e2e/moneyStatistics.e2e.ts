import { dayAt, dayText } from '../sandbox/core/time.ts'
import { filedBy, FormStatus } from '../sandbox/forms/family.ts'
import { chooseAndConfirm } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, pullDown } from './support/screen.ts'

const MONEY_CALL = 'GET /car/order/history/moneyStatisticsOrder'

test('the money statistics sum every row of the latest query, and only that', async ({ app, office }) => {
  const amount = (label: string) => app.screen.locator(`dt:text-is("${label}") + dd`)
  await office.insert('day-expense', [
    { ...filedBy('clerk', dayAt(0)), expenseTotalMoney: 1_000_000 },
    { ...filedBy('clerk', dayAt(0), FormStatus.rejected), expenseTotalMoney: 7 },
  ])
  await app.openAs('manager', '/pages/form/statistics')
  await expect(app.screen.getByText(`${dayText()} 至 ${dayText()}`)).toBeVisible()
  await expect(amount('日常报销')).toHaveText('1,001,340')
  await expect(amount('现金金额')).toHaveText('2,000')
  await office.insert('day-expense', [{ ...filedBy('driver', dayAt(0)), expenseTotalMoney: 60 }])
  await pullDown(app)
  await expect(amount('日常报销')).toHaveText('1,001,400')

  const allDays = await app.hold(MONEY_CALL, { times: 1 })
  await button(app, /筛选$/).click()
  await button(app, '重置').click()
  await allDays.arrived
  expect((await app.lastCall(MONEY_CALL)).query).toEqual({})
  await expect(app.screen.getByRole('dialog')).toBeHidden()
  await button(app, /筛选$/).click()
  await chooseAndConfirm(app, '操作人', ['高橋 由美'])
  await button(app, '确认筛选').click()
  await expect(amount('日常报销')).toHaveText('1,027,770')
  const lateReply = app.page.waitForResponse(/moneyStatisticsOrder/)
  allDays.release()
  await lateReply
  await expect(app.screen.getByRole('dialog')).toBeHidden()
  await expect(app.screen.getByText('操作人： 高橋 由美')).toBeVisible()
  await expect(amount('订单总金额')).toHaveText('0')

  await app.fail(MONEY_CALL, 'abort', { times: 1 })
  await button(app, /筛选$/).click()
  await button(app, '确认筛选').click()
  await expect(amount('日常报销')).toHaveText('--')
  await button(app, '加载失败，点击重试').click()
  await expect(amount('日常报销')).toHaveText('1,027,770')
})
