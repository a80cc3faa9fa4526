/*
 * Takes accident records and traffic tickets through filing, follow-up, approval and reversal, and
 * compares the screen with what the office is sent and holds. Tests often change the office's rows
 * behind the app's back, then reopen or pull down the page to see the change arrive. The first
 * test is one chain: its steps work on the record that the first step files, so they cannot be
 * reordered or run alone.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import { describeAccident, ticket } from './reviewedForms/incidents.ts'
import type { App } from './support/app.ts'
import { chooseDocument } from './support/documents.ts'
import { addPhotos, choose, field, input, photosOf, pick, picker, tick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import {
  answerDialog,
  button,
  buttonWith,
  cards,
  coveredCards,
  dialog,
  pullDown,
  row,
  tab,
  tap,
} from './support/screen.ts'

const DETAIL_PAGE = '/pages/form/accident/detail'
const ORDER_HISTORY = `/pages/order/history/detail?id=15&order_id=${orderNumber(15)}&order_type=2`

/**
 * The steps that open the chooser are passed on as a function, not run here, so `chooseDocument`
 * decides when they happen.
 */
function addEstimatePdf(app: App, name: string) {
  const openChooser = async () => {
    await button(app, '从相册/文件').click()
    await answerDialog(app, '从文件选择')
  }
  return chooseDocument(app, openChooser, name)
}

test('an accident goes from the order, over a note and its invoices, to done', async ({ app, office }) => {
  test.slow()
  // Reads the newest row afresh at each call. From the end of the first step on, that is the
  // accident filed by this test.
  const stored = async () => (await office.rows('order-accident')).at(-1)
  await app.openAs('admin', ORDER_HISTORY)

  await test.step('a split payment goes out as its rows show it, also after a draft', async () => {
    await button(app, '事故').click()
    await describeAccident(app, '5000')
    await app.screen.getByRole('radio', { name: '需要', exact: true }).check()
    await addPhotos(app, '车检证图片')
    for (const payType of ['现金', 'QR', 'POS机']) await tick(app, payType)
    await input(app, '现金').fill('3000')
    await input(app, 'QR').fill('1000')
    await input(app, 'POS机').fill('700')
    await addPhotos(app, '收款凭证')
    // The rows add up to 3000 + 1000 + 700 = 4700 against an amount of 5000, so the form is
    // refused.
    await button(app, '提交').click()
    await app.expectToast('付款金额与收款金额不一致')

    await app.open(ORDER_HISTORY)
    await button(app, '事故').click()
    await expect(input(app, '现金')).toHaveValue('3000')
    // The draft brings back 3000; with 2000 here and the last row emptied, the sum is 5000 and the
    // form goes through.
    await input(app, 'QR').fill('2000')
    await input(app, 'POS机').fill('')
    await button(app, '提交').click()
    await expect(app.screen.getByText('填写成功')).toBeVisible()
    // The emptied row is still sent, as an empty amount. An array in `toMatchObject` must match in
    // length, so a dropped row would fail here.
    expect((await app.lastCall('POST /form/order-accident/create')).body).toMatchObject({
      orderId: orderNumber(15),
      accidentMoney: '5000',
      needJianJiShu: true,
      payDetails: [{ amount: '3000' }, { amount: '2000' }, { amount: '' }],
      payPhoto: [expect.stringContaining('images/accident/')],
    })
  })

  const id = (await stored())?.id

  await test.step('of a note with an estimate, only the text arrives', async () => {
    await app.open(`${DETAIL_PAGE}?id=${id}`)
    await expect(row(app, '资料阶段')).toHaveText('待见积书')
    await button(app, '添加 后续').click()
    await answerDialog(app, '提交')
    await app.expectToast('请输入后续动态内容或上传见积书')
    await addEstimatePdf(app, '見積書.PDF')
    await expect(buttonWith(dialog(app), '見積書.PDF')).toBeVisible()
    await input(app, '后续动态').fill(' 見積書が届きました ')
    // Going back closes the dialog without sending. The chosen file must still be there when it is
    // opened again.
    await app.page.goBack()
    await button(app, '添加 后续').click()
    await expect(buttonWith(dialog(app), '見積書.PDF')).toBeVisible()
    await answerDialog(app, '提交')
    await expect(app.screen.getByRole('listitem').getByText('見積書が届きました')).toBeVisible()
    // The exact list proves three things: the earlier empty attempt sent nothing, the spaces
    // around the text were cut off, and the estimate did not travel with the note.
    expect(app.calls('POST /form/follow-updates/create').map(({ body }) => body)).toEqual([
      {
        formType: 6,
        byId: id,
        operUserId: 1,
        operNickName: expect.any(String),
        commit: '見積書が届きました',
        followStatus: null,
      },
    ])
    // The estimate did not go out by a request of its own either, and the record still has none.
    expect(app.calls('/form/*jianjishu*')).toEqual([])
    expect(await stored()).toMatchObject({ jianJiShuPhoto: [] })
  })

  await test.step('invoices approve it', async () => {
    // The same label serves twice: here it leads from the record to its form, and after the photos
    // it submits that form.
    await button(app, '修改').click()
    await expect(field(app, '发票明细')).toBeVisible()
    // An ordinary edit does not offer the repair details. The next step gets at them through 强制修改.
    await expect(field(app, '维修明细')).toBeHidden()
    await addPhotos(app, '发票明细')
    await button(app, '修改').click()
    await expect(app.screen.getByText('修改成功')).toBeVisible()
    expect(await stored()).toMatchObject({ status: 2, feeInvoice: [expect.any(String)] })
  })

  await test.step('repair details close it, whatever else it lacks', async () => {
    await app.open(`${DETAIL_PAGE}?id=${id}`)
    await button(app, '强制修改').click()
    // The address is emptied on purpose, to show that 完成 saves the record all the same. The status
    // was 2 before and stays so; the repair photos are what is new.
    await input(app, '事故发生地址').fill('')
    await addPhotos(app, '维修明细')
    await button(app, '完成').click()
    await expect(app.screen.getByText('修改成功')).toBeVisible()
    expect(await stored()).toMatchObject({
      status: 2,
      accidentAddress: '',
      repairDetails: [expect.any(String)],
    })
  })
})

test('a stage can be moved twice, and its record stays in the list below', async ({ app, office }) => {
  // Status 2 puts both records under 审核通过, which gives the list the two cards that are counted
  // before and after the moves.
  await office.patch('order-accident', 1, { status: 2 })
  await office.patch('order-accident', 2, { status: 2 })
  await app.openAs('admin', '/pages/form/record/index?form_type=6')
  await tab(app, '审核通过').click()
  await expect(cards(app)).toHaveCount(2)
  await cards(app).first().click()
  // Both moves are made on the same open record, with no reload in between, so the first must
  // leave the page fit for the second.
  for (const action of ['提交我司保险公司', '不提交保险公司并归档']) {
    await button(app, action).click()
    await app.expectToast('操作成功')
  }
  await expect(row(app, '资料阶段')).toHaveText('对客结束')
  await expect(coveredCards(app)).toHaveCount(2)
})

test('an administrator reads the notes and replaces an estimate', async ({ app, office }) => {
  const estimate = `${office.origin}/first.pdf`
  // With an empty list of permissions, the administrator's access cannot come from a single
  // granted right.
  await office.setRights('admin', { permissions: [] })
  await office.patch('order-accident', 1, { jianJiShuPhoto: estimate })
  await app.openAs('admin', `${DETAIL_PAGE}?id=1`)
  await expect(buttonWith(app, 'first.pdf')).toBeVisible()
  // The note is added after the page has been drawn, so only the pull-down can bring it in.
  await office.insert('notes', [{ formType: 6, byId: 1, commit: '保険会社へ連絡済み' }])
  await pullDown(app)
  await expect(app.screen.getByText('保険会社へ連絡済み')).toBeVisible()

  await button(app, '修改见积书').click()
  await answerDialog(app, '删除')
  await app.page.goBack()
  // The deletion was abandoned by going back. With a newer file at the office, the dialog must
  // show that file and not the unfinished deletion.
  await office.patch('order-accident', 1, { jianJiShuPhoto: `${office.origin}/newer.pdf` })
  await pullDown(app)
  await expect(buttonWith(app, 'newer.pdf')).toBeVisible()
  await button(app, '修改见积书').click()
  await expect(buttonWith(dialog(app), 'newer.pdf')).toBeVisible()
  await answerDialog(app, '提交')
  await app.expectToast('见积书未发生变化')
  // A PDF and photos exclude each other. The test tries both directions: a photo while the PDF is
  // there, then a PDF while a photo is there.
  await button(app, '拍照上传').click()
  await app.expectToast('已上传PDF，请删除后再上传图片')
  await answerDialog(app, '删除')
  await app.choosePhotos(button(app, '拍照上传'))
  await expect(button(dialog(app), '照片 1')).toBeVisible()
  await addEstimatePdf(app, 'second.pdf')
  await app.expectToast('已上传图片，请全部删除后再上传PDF')
  await app.page.goBack()
  await button(app, '修改见积书').click()
  // This unsent photo outlasts closing the dialog, as the office's estimate has not changed in the
  // meantime.
  await expect(button(dialog(app), '照片 1')).toBeVisible()
  await answerDialog(app, '提交')
  await app.expectToast('提交成功')
  await expect(dialog(app)).toBeHidden()
})

test('an accident keeps the orders of its first car, and a ticket follows the car', async ({
  app,
  office,
}) => {
  const [, , , other] = await office.rows<{ id: number; carNumber: string }>('cars')
  const carsAsked = () => app.calls('GET /car/order/tree').map(({ query }) => query.carId)
  await app.openAs('driver', `/pages/form/accident/save?car_id=3&car_number=A&order_id=${orderNumber(15)}`)
  await pick(app, '车辆选择', `${other?.carNumber}`)
  await expect(picker(app, '订单号')).toContainText(orderNumber(15))
  // The choice of another car caused no second request, so the orders on offer are still those of
  // car 3.
  expect(carsAsked()).toEqual(['3'])

  await app.open('/pages/form/fine/save?fine_id=1')
  await expect(picker(app, '订单号')).toContainText(orderNumber(13))
  await choose(app, '车牌号', `${other?.carNumber}`)
  // On a ticket the order belongs to the chosen car, so a new car empties it and asks for its own
  // orders.
  await expect(picker(app, '订单号')).toContainText('请选择')
  // Nothing on the screen tells when the request has gone out, hence the polling.
  await expect.poll(() => carsAsked().at(-1)).toBe(`${other?.id}`)
})

test('a ticket filed from an order shows on it, and makes room for another once it is reversed', async ({
  app,
  office,
}) => {
  await app.openAs('driver', ORDER_HISTORY)
  await button(app, '罚单').click()
  await ticket.fill(app)
  await button(app, '提交').click()
  await expect(app.screen.getByText('填写成功')).toBeVisible()
  await app.open(ORDER_HISTORY)
  await tap(app, '罚单登记')
  await expect(row(app, '金额')).toHaveText('15000 JPY')
  await expect(button(app, '罚单')).toBeHidden()

  const [filed] = (await office.rows('order-fine')).slice(-1)
  // Status 9 is shown as 红冲. A ticket in that state no longer blocks the button for filing
  // another.
  await office.patch('order-fine', Number(filed?.id), { status: 9 })
  await app.open(ORDER_HISTORY)
  await expect(button(app, /^罚单登记/)).toContainText('红冲')
  await expect(button(app, '罚单')).toBeEnabled()
  // The reversed one is the latest.
  await office.patch('order-fine', 1, { orderId: orderNumber(15) })
  // Two tickets now belong to this order. The refused one is shown although the reversed one is
  // newer, and since it is not reversed itself, it takes the button away again.
  await app.open(ORDER_HISTORY)
  await expect(button(app, /^罚单登记/)).toContainText('审核拒绝')
  await expect(button(app, '罚单')).toBeHidden()
})

test('after a change of car nobody but the user says which car an accident or a ticket is about', async ({
  app,
  office,
}) => {
  const history = (id: number) =>
    `/pages/order/history/detail?id=${id}&order_id=${orderNumber(id)}&order_type=1`
  const cars = await office.rows<{ id: number; carNumber: string }>('cars')
  // The plates come back in the order of the ids, so car 5 is `present` and car 27 is `former`.
  // The request at the end must name 27, the car that the user picks.
  const [present = '', former = ''] = [5, 27].map((id) => cars.find((car) => car.id === id)?.carNumber)
  // The office does not say which car was given back.
  await office.patch('order-change', 3, { carId: null, carNumber: null })

  await app.openAs('driver', history(5))
  await button(app, '事故').click()
  // Two cars are possible, so neither is filled in, while the order is known and is.
  await expect(picker(app, '车辆选择')).toContainText('请选择')
  await expect(picker(app, '订单号')).toContainText(orderNumber(5))

  await app.open(history(5))
  await button(app, '罚单').click()
  await picker(app, '车牌号').click()
  const offered = dialog(app).getByRole('option')
  // `allTextContents` does not wait for anything, so the options have to be on screen before they
  // are read.
  await expect(offered.filter({ hasText: present })).toBeVisible()
  // Both sides are sorted, so the two cars of the order must lead the list, but either may come
  // first.
  expect((await offered.allTextContents()).slice(0, 2).sort()).toEqual([present, former].sort())
  await offered.filter({ hasText: former }).click()
  await ticket.fill(app)

  // Ends the app before the ticket is sent. The draft has to bring back the car that the user
  // chose, not a guess.
  await app.kill()
  await app.open(history(5))
  await button(app, '罚单').click()
  await expect(picker(app, '车牌号')).toContainText(former)
  await button(app, '提交').click()
  await app.expectRoute('/pages/form/success')
  expect((await app.lastCall('POST /form/order-fine/create')).body).toMatchObject({
    carId: 27,
    orderId: orderNumber(5),
  })

  // Whoever may not read the changes goes by the pick-up, and by nothing when they could not be read.
  for (const [failure, shows] of [
    [{ status: 403 }, cars.find(({ id }) => id === 15)?.carNumber ?? ''],
    ['abort', '请选择'],
  ] as const) {
    // The returned function lifts the failure at the end of the round, so the two kinds are not in
    // force together.
    const repair = await app.fail('GET /form/order-change/page', failure)
    await app.open(history(15))
    await button(app, '罚单').click()
    await expect(picker(app, '车牌号')).toContainText(shows)
    repair()
  }
})

test('the printable report draws a record from its link as text', async ({ app }) => {
  // Escaping turns 100%25 into 100%2525 in the link. Decoded once it is 100%25 again; decoded
  // twice it would show as 100%. The markup must appear as letters, and the null payment must not
  // break the row that follows it.
  const detail = {
    remark: '<b>100%25</b>',
    driverPhoto: 'a.jpg,b.jpg',
    payDetails: [null, { payType: 2, amount: 5 }],
  }
  await app.openAs(
    'admin',
    `/pages/form/accident/pdf?id=1&detail=${encodeURIComponent(JSON.stringify(detail))}`,
  )
  await expect(app.screen.getByRole('row', { name: '备注' })).toContainText('<b>100%25</b>')
  await expect(app.screen.getByRole('row', { name: '收款方式' })).toContainText('QR：5')
  await expect(buttonWith(app, '照片')).toHaveCount(0)
  // Everything shown so far came from the link, without a request for the record.
  expect(app.calls('/form/*')).toEqual([])

  await app.open('/pages/form/accident/pdf?id=1')
  await expect(app.screen.getByRole('row', { name: '付款金额' })).toContainText('20000JPY')
  await button(app, '下载PDF').click()
  await app.expectToast('请在H5端下载PDF')
})

test('an accident is filed as it looks once its answers have been changed back', async ({ app, office }) => {
  const estimate = `${office.origin}/estimate.pdf`
  const photo = `${office.origin}/photo.jpg`
  await office.patch('order-accident', 1, {
    needJianJiShu: true,
    jianJiShuPhoto: estimate,
    inspectionCertPhoto: photo,
    feeInvoice: photo,
    repairDetails: photo,
  })
  await app.openAs('admin', '/pages/form/accident/save?accident_id=1')
  // Switches the answer off and on again. The stored estimate has to survive this and go out with
  // the form.
  for (const name of ['不需要', '需要']) await app.screen.getByRole('radio', { name, exact: true }).check()
  await photosOf(app, '发票明细').click()
  // What would close the case stays in sight.
  await photosOf(app, '维修明细').click()
  // With its photo taken out, the field is hidden once more.
  await expect(field(app, '维修明细')).toBeHidden()
  await button(app, '修改').click()
  await app.expectRoute('/pages/form/success')
  // Status 0 goes with the emptied invoices; in the first test, adding invoices led to status 2.
  expect((await app.lastCall('PUT /form/order-accident/update')).body).toMatchObject({
    status: 0,
    needJianJiShu: true,
    jianJiShuPhoto: [estimate],
    feeInvoice: [],
    repairDetails: [],
  })
})
