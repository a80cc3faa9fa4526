/*
 * Checks what dialogs keep when the back key dismisses them while the record beneath them changes
 * on the server. One scenario runs over a table of three dialogs: typed text survives going back,
 * while an untouched or cancelled dialog shows the record as last read. Further tests cover text
 * leaking between garages, a deduction confirmed after a price change, and notes saved together
 * with a newer return address. Writes through the office fixture play the colleague, behind the
 * page's back.
 */
import { MOVED } from './meanwhile/race.ts'
import type { App } from './support/app.ts'
import { choose, input, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { answerDialog, button } from './support/screen.ts'

interface Case {
  name: string
  route: string
  field: string
  open(app: App): Promise<unknown>
  /** As a colleague. */
  store(office: TestOffice, text: string): Promise<unknown>
  /** Has the page read the record again. */
  reread(app: App): Promise<unknown>
}

/**
 * Positions count from zero, so 1 is the second row. The case below pairs that row with garage 1.
 */
const daysOf = (app: App, position: number) =>
  app.screen.getByRole('row').nth(position).getByRole('button').click()

const changeOrder = (app: App) => button(app, '订单变更').click()

const cases: Case[] = [
  {
    name: "a car's chassis number",
    route: '/pages/mine/car/detail?id=6',
    field: '车台番号',
    open: (app) => button(app, '修正车台番号').click(),
    store: (office, engineNumber) => office.patch('cars', 6, { engineNumber }),
    async reread(app) {
      await app.hide()
      await app.show()
    },
  },
  {
    name: "a garage's dispatch days",
    route: '/pages/mine/delivery/index',
    field: '派单天数',
    open: (app) => daysOf(app, 1),
    // The field deals in text but the record holds a number, so '22' is stored as 22.
    store: (office, days) => office.patch('garages', 1, { grabbingDays: Number(days) }),
    // The switch is flipped only for its side effect, a new read of the list.
    reread: (app) => app.screen.getByRole('switch').first().click(),
  },
  {
    name: "an order's notes",
    route: '/pages/mine/order/detail?id=1',
    field: '订单备注',
    open: changeOrder,
    store: (office, orderNotes) => office.patch('orders', 1, { orderNotes }),
    async reread(app) {
      // A refused save is what brings the newer order in. The failure applies to one call, so
      // later updates go through. The dialog stays open after the refusal, hence the step back at
      // the end.
      await app.fail('PUT /car/order/update', { body: { code: 400, msg: '订单已锁定' } }, { times: 1 })
      await changeOrder(app)
      await answerDialog(app, '确认')
      await app.expectToast('订单已锁定')
      await app.page.goBack()
    },
  },
]

for (const { name, route, field, open, store, reread } of cases) {
  test(`the back key keeps ${name} as typed, and an untouched dialog follows the record`, async ({
    app,
    office,
  }) => {
    const reopen = async () => {
      await app.page.goBack()
      // Without this wait the next check could read the field of the dialog that is still closing.
      await expect(app.page.getByRole('dialog')).toBeHidden()
      await open(app)
    }
    // 11, 22 and 33 stand for the first record, the newer record and the typed text, so a wrong
    // value tells where it came from.
    await store(office, '11')
    await app.openAs('manager', route)
    await open(app)
    await expect(input(app, field)).toHaveValue('11')
    await app.page.goBack()

    // Nothing was typed before going back, so 22 has to replace the 11 seen earlier.
    await store(office, '22')
    await reread(app)
    await app.settle()
    await open(app)
    await expect(input(app, field)).toHaveValue('22')

    await input(app, field).fill('33')
    await reopen()
    await expect(input(app, field)).toHaveValue('33')
    // Cancelling, unlike going back, gives up the typed 33, and the next opening starts from the
    // stored 22.
    await answerDialog(app, '取消')
    await open(app)
    await expect(input(app, field)).toHaveValue('22')
  })
}

test('days typed for one garage never show for another', async ({ app }) => {
  await app.openAs('manager', '/pages/mine/delivery/index')
  await daysOf(app, 1)
  await input(app, '派单天数').fill('33')
  await app.page.goBack()
  await daysOf(app, 2)
  // 3 is the second garage's own value; 33 here would be the first garage's draft.
  await expect(input(app, '派单天数')).toHaveValue('3')
})

test('a deduction is asked for anew once the order has another price', async ({ app, office }) => {
  await app.openAs('manager', '/pages/mine/order/detail?id=1')
  await button(app, '订单取消').click()
  await choose(app, '取消类别', '有责')
  await input(app, '取消扣款金额').fill('500')
  // The price moves while the dialog is open, so confirming 500 is answered with the notice
  // instead of a cancellation.
  await office.patch('orders', 1, { packageFee: 50_000 })
  await answerDialog(app, '确认')
  await app.expectToast(MOVED)
  await app.settle()
  await app.page.goBack()
  await button(app, '订单取消').click()
  await app.expectToast(MOVED)
  // The category is back at its placeholder, so the answer given for the old price is not carried
  // over to the new one.
  await expect(picker(app, '取消类别')).toContainText('请选择是否有责')
})

test("notes typed over an order stay, and go out with a colleague's newer return", async ({
  app,
  office,
}) => {
  await app.openAs('manager', '/pages/mine/order/detail?id=1')
  await button(app, '添加备注').click()
  await input(app, '现场备注').fill('改在二号航站楼')
  await app.page.goBack()
  await changeOrder(app)
  await input(app, '订单备注').fill('客人晚到')
  await office.patch('orders', 1, { returnAddress: '新千歳' })
  // The refused save makes the page read the order again, new address included, while the typed
  // notes must stay.
  await app.fail('PUT /car/order/update', { body: { code: 400, msg: '订单已锁定' } }, { times: 1 })
  await answerDialog(app, '确认')
  await app.expectToast('订单已锁定')
  await app.settle()
  await app.page.goBack()
  // Opening and cancelling another dialog must not clear the drafts of these two.
  await button(app, '修改状态').click()
  await answerDialog(app, '取消')
  await changeOrder(app)
  await expect(button(app, /^还车地址/)).toContainText('新千歳')
  await answerDialog(app, '确认')
  await expect(app.page.getByRole('dialog')).toBeHidden()
  expect((await app.lastCall('PUT /car/order/update')).body).toMatchObject({
    orderNotes: '客人晚到',
    returnAddress: '新千歳',
  })
  // Saving the order leaves the draft of the other notes dialog alone.
  await button(app, '添加备注').click()
  await expect(input(app, '现场备注')).toHaveValue('改在二号航站楼')
})
