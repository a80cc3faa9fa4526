/*
 * Breaks the network, the session or the app itself while a driver files the pick-up or the return
 * of a car, and checks that no input is lost and no record is stored twice. Three tests run for
 * both handovers, described by objects of the same shape; the rest concern debts, payments and
 * loads that failed. Most fill in a whole form first, then set up the fault, submit, and compare
 * the recorded calls with the records in the office. Reopening a form relies on the draft kept
 * from the earlier visit.
 */
import type { App } from './support/app.ts'
import {
  addPhotos,
  answer,
  field,
  input,
  photosOf,
  picker,
  signAsCustomer,
  submitForm,
  tapSubmit,
  tick,
} from './support/formSteps.ts'
import {
  confirmOrder,
  confirmPlate,
  enterAmount,
  explainContract,
  fillProcedures,
  inspectCar,
  paid,
} from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { LOGIN } from './support/pages.ts'
import { button } from './support/screen.ts'

const NETWORK_ERROR = '网络连接异常 请稍后再试!'
/**
 * The calls an upload may go through. They are broken together so that no photo gets through by
 * another of these routes.
 */
const UPLOADS = ['POST /store/*', 'PUT /store/*', 'POST /infra/file/*', 'GET /infra/file/*']

/**
 * The folder picks the page, while the family names both the server's route and the collection in
 * which the records are looked up.
 */
const pickUp = {
  name: 'pick-up',
  folder: 'get_car',
  family: 'order-pick-up',
  orderId: 'MV260841001',
  async fill(app: App) {
    await fillProcedures(app)
    await explainContract(app)
    await signAsCustomer(app)
  },
}

/** 1500 yen are owed from its pick-up. */
const carReturn = {
  name: 'return',
  folder: 'return_car',
  family: 'order-return',
  orderId: 'MV260841003',
  fill: inspectCar,
}

type Handover = typeof pickUp

/**
 * Pass false for isLoaded when the order is expected to fail, since confirming it then has to work
 * without the loaded data.
 */
async function openForm(app: App, { folder, orderId }: Handover, isLoaded = true) {
  await app.open(`/pages/form/${folder}/save?order_id=${orderId}`)
  await confirmOrder(app, { isLoaded })
}

async function fillForm(app: App, handover: Handover, isLoaded = true) {
  await openForm(app, handover, isLoaded)
  await handover.fill(app)
  await input(app, '备注').fill('钥匙两把')
}

/** Once all is loaded: a return whose debts are on their way would ask first. */
async function submitDraft(app: App, handover: Handover) {
  // Fills in nothing: whatever is filed comes from the draft.
  await openForm(app, handover)
  await app.settle()
  await submitForm(app)
}

const recordsOf = async (office: TestOffice, { family, orderId }: Handover) =>
  (await office.rows(family)).filter((record) => record.orderId === orderId)

// Each fills in a whole form, photos included, before it starts breaking things.
test.describe.configure({ timeout: 180_000 })

test.beforeEach(({ app }) => app.signIn('driver'))

for (const handover of [pickUp, carReturn]) {
  const CREATE = `POST /form/${handover.family}/create`
  // Matching an array also compares its length, so photos(2) demands exactly two stored photos,
  // each under the images path.
  const photos = (count: number) => Array.from({ length: count }, () => expect.stringContaining('/images/'))

  test(`${handover.name}: no photo on show is left out, and a double tap with an expired token files once`, async ({
    app,
    office,
  }) => {
    const carPhotos = field(app, '车辆照片')
    await fillForm(app, handover)

    const repairs = await Promise.all(UPLOADS.map((call) => app.fail(call, 'abort')))
    // Filling the form left one car photo. With these two failed ones, of which one is removed and
    // the other retried, two remain at the end.
    await app.choosePhotos(button(carPhotos, '从相册选择'), { count: 2 })
    await expect(button(carPhotos, '重试')).toHaveCount(2)
    // Moves the photos away from view, so that finding them in the viewport shows that the
    // rejected submit scrolled back to them.
    await input(app, '备注').scrollIntoViewIfNeeded()
    await tapSubmit(app)
    await app.expectToast('有照片上传失败，请重试或移除')
    await expect(carPhotos).toBeInViewport()

    repairs.forEach((repair) => repair())
    // Holds the first step of the upload, so both submits that follow meet photos still under way.
    const upload = await app.hold('POST /infra/file/post-policy')
    await button(carPhotos, '移除').first().click()
    await button(carPhotos, '重试').click()
    await tapSubmit(app)
    await app.expectToast('照片还在上传，请稍后提交')
    await photosOf(app, '油表照片').click()
    await app.choosePhotos(button(field(app, '油表照片'), '从相册选择'))
    await tapSubmit(app)
    await app.expectToast('照片还在上传，请稍后提交')
    upload.release()
    await expect(photosOf(app, '车辆照片')).toHaveCount(2)
    await expect(photosOf(app, '油表照片')).toHaveCount(1)
    expect(app.calls(CREATE)).toEqual([])

    // Not by expiring the token, which a poll in the background might renew first.
    await app.fail(CREATE, { status: 401 }, { times: 1 })
    await button(app, '提交').dblclick()
    await app.expectRoute('/pages/form/success')
    expect(app.calls(CREATE), 'the refused call and its one repeat').toHaveLength(2)
    expect(await recordsOf(office, handover)).toMatchObject([{ remark: '钥匙两把', photo: photos(2) }])
  })

  test(`${handover.name}: a submit that breaks off is no success, and one that was stored is not repeated`, async ({
    app,
    office,
  }) => {
    await fillForm(app, handover)
    // The last fault lets the server store the record and loses only the reply, which is why one
    // record exists after three failures.
    const faults = ['abort', { body: '<html>Sign in to this hotspot</html>' }, 'lose-reply'] as const
    for (const [earlier, fault] of faults.entries()) {
      await app.fail(CREATE, fault, { times: 1 })
      await tapSubmit(app)
      await app.expectToast(NETWORK_ERROR)
      expect(app.calls(CREATE)).toHaveLength(earlier + 1)
    }
    expect(await recordsOf(office, handover)).toHaveLength(1)

    await input(app, '备注').fill('钥匙三把')
    await submitForm(app)
    await app.expectToast('记录已提交，但之后的修改未能保存')
    // The submit after the changed remark sends no fourth call: the page has learnt that the
    // record exists, and the stored remark stays the old one.
    expect(app.calls(CREATE)).toHaveLength(faults.length)
    expect(await recordsOf(office, handover)).toMatchObject([{ remark: '钥匙两把', status: 0 }])
  })

  test(`${handover.name}: the input outlives a kill while hidden and a session that ends at the submit`, async ({
    app,
    office,
    page,
  }) => {
    await fillForm(app, handover)
    const upload = await app.hold('POST /store/*')
    await app.choosePhotos(button(field(app, '车辆照片'), '拍照上传'))
    await upload.arrived
    // The upload finishes while the app is hidden, and its photo must still be in the draft after
    // the kill.
    await app.hide()
    upload.release()
    await expect(photosOf(app, '车辆照片')).toHaveCount(2)
    await app.kill()

    await openForm(app, handover)
    await expect(input(app, '备注')).toHaveValue('钥匙两把')
    await input(app, '备注').fill('钥匙三把')
    // The launch is completed before the sessions end, so the submit is what runs into the expired
    // login.
    await app.finishLaunch()
    await office.endSessions()
    await tapSubmit(app)
    await expect(page.getByText('登录状态已过期')).toBeVisible()
    await page.getByRole('button', { name: '确定' }).click()
    await app.expectRoute(LOGIN)
    expect(await recordsOf(office, handover)).toEqual([])

    await app.signIn('driver')
    // The draft also survives the new login, with the later remark and both photos.
    await submitDraft(app, handover)
    expect(await recordsOf(office, handover)).toMatchObject([{ remark: '钥匙三把', photo: photos(2) }])
  })
}

test('a return whose debts did not load says so, and asks before it is filed', async ({ app, page }) => {
  const warning = app.screen.getByRole('note').filter({ hasText: '可能有欠款未显示' })
  const question = page.getByRole('dialog').filter({ hasText: '可能有欠款未显示' })
  // Stays broken for the whole test, yet the warning goes away in the end: it depends on the debts
  // and not on this list.
  await app.fail('GET /admin/etc-manager/tree', 'abort')
  await app.fail('GET /form/order-pick-up/by/*', 'abort', { times: 1 })
  await app.fail('GET /car/order/by/*', 'abort', { times: 1 })
  await fillForm(app, carReturn, false)
  await button(warning, '重试').click()
  await confirmPlate(app)
  await expect(input(app, '车牌号')).toBeVisible()
  // The first retry brings the order, as the plate shows, but not yet the debts. It takes the
  // second retry below to clear the warning.
  await expect(warning).toBeVisible()

  await tapSubmit(app)
  await expect(question).toBeVisible()
  await button(question, '取消').click()
  await button(warning, '重试').click()
  await expect(app.screen.getByText('请注意此单尚有欠款未回收')).toBeVisible()
  await expect(warning).toBeHidden()
  expect(app.calls('POST /form/order-return/create')).toEqual([])
  await submitForm(app)
})

test('debts that arrive behind the question stop the return and show the new total', async ({
  app,
  office,
  page,
}) => {
  const CREATE = 'POST /form/order-return/create'
  await fillForm(app, carReturn)
  await tick(app, '回收欠款')
  await tick(app, '现金')
  await addPhotos(app, '收款凭证')
  const record = (await office.rows<{ id: number; orderId: string }>('order-pick-up')).find(
    ({ orderId }) => orderId === carReturn.orderId,
  )
  // The debt grows from 1500 to 5000 after the draft was written, so the amount the driver agreed
  // to is out of date.
  await office.patch('order-pick-up', record?.id ?? 0, { payDetails: [paid(6, 5000)] })

  // Keeps the debts from completing, so the submit has to ask its question before the new total is
  // known.
  const debts = await app.hold('GET /form/order-change/page')
  await openForm(app, carReturn)
  await button(app, '提交').click()
  await expect(button(page.getByRole('dialog'), '仍然提交')).toBeVisible()
  debts.release()
  await expect(app.screen.getByLabel('实收金额')).toHaveValue('5000')
  // The question was asked before the total changed, so the answer no longer counts and nothing is
  // sent.
  await button(page.getByRole('dialog'), '仍然提交').click()
  await app.expectToast('金额已变化，请确认后重新提交')
  await expect(app.screen.getByText('金额已变化，之前为 1500 JPY')).toBeInViewport()
  expect(app.calls(CREATE)).toEqual([])
})

test('the pay type chosen last goes out with the remainder, and one left empty without an amount', async ({
  app,
}) => {
  await fillForm(app, pickUp)
  await tick(app, 'ETCカード')
  for (const payType of ['现金', 'QR']) await tick(app, payType)
  await enterAmount(app, '现金', '100')
  await tick(app, 'POS机')
  await addPhotos(app, '收款凭证')
  await submitForm(app)
  const { body } = await app.lastCall('POST /form/order-pick-up/create')
  // Cash keeps the typed 100, QR was ticked without an amount and stays empty, and the type ticked
  // last takes the rest: a total of 8000 would give 7900.
  expect(body.payDetails).toMatchObject([paid(1, 100), paid(2, ''), paid(3, Number(body.totalMoney) - 100)])
})

test('a pick-up is not filed without the rental period that prices it', async ({ app }) => {
  await app.fail('GET /car/order/by/*', 'abort', { times: 1 })
  // The form can be filled in without the order, but the submit is refused until the retry has
  // brought the pick-up time.
  await fillForm(app, pickUp, false)
  await tapSubmit(app)
  await app.expectToast(/订单未加载/)
  await button(app.screen.getByRole('note').filter({ hasText: '订单未加载' }), '重试').click()
  await confirmPlate(app)
  await expect(input(app, '订单取车时间')).toBeVisible()
  await submitForm(app)
  expect(app.calls('POST /form/order-pick-up/create')).toMatchObject([{ body: { carId: 1 } }])
})

test('the cards and the contract are asked for again where they are missing', async ({ app, page }) => {
  await app.fail('GET /admin/etc-manager/tree', 'abort', { times: 1 })
  await app.fail('GET /form/pdf-config/*', 'abort', { times: 1 })
  await openForm(app, pickUp)
  // Both loads must have failed before the form is used, so that the cards and the contract can
  // only come from being asked for again.
  await app.settle()
  await answer(app, '是否需要ETC卡', '是')
  await picker(app, 'ETC卡号').click()
  await page.getByRole('option').first().click()
  await button(app, '讲解合约').click()
  await button(page.getByRole('dialog', { name: '电子合约内容' }), '重试').click()
  await expect(page.getByRole('heading', { name: '汽车租赁合同' })).toBeVisible()
})
