/*
 * Walks a driver through the change-of-car form: correcting a stored record, resuming a draft,
 * signing on a slow line and adding an invoice. The signature is the common thread, as it is
 * uploaded apart from the form, must be stored before the submit, and counts only for the order
 * and car it was given for. Held and failed upload calls create the moments in between, and the
 * update request shows what was sent in the end.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { answer, choose, field, input, pick, signAsCustomer } from './support/formSteps.ts'
import { enterAmount, paid } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, dialog } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

const UPLOADS = ['POST /store/*', 'PUT /store/*', 'POST /infra/file/*', 'GET /infra/file/*']

/** The signature is still uploading when its board is closed. */
async function signOnSlowLine(app: App) {
  // Callers must first hold POST /infra/file/post-policy. Without that hold the upload could be
  // over before 关闭 is tapped, and the board would not be closed in the middle of it.
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(app.page)
  const board = app.page.getByRole('dialog', { name: '签名板' })
  await button(board, '确认').click()
  await button(board, '关闭').click()
}

test.beforeEach(({ app }) => app.signIn('driver'))

test('a change of car is corrected without its card swap, and keeps its signature', async ({
  app,
  office,
}) => {
  const [car] = await office.rows<{ id: number; carNumber: string }>('cars')
  await app.open('/pages/form/change/save?change_id=3')
  await expect(input(app, '旧ETC卡金额')).toHaveValue('1840')
  // The 3140 includes the 1840 for the old ETC card. Without the swap 1300 is left, which with the
  // 2000 of the other payment makes the total of 3300 expected below.
  await expect(input(app, '客户欠款')).toHaveValue('3140')
  await answer(app, '换车类型', '自定义')
  // Typed key by key, so trimming during input would lose the space inside the name. The request
  // must hold 'Flat tyre' without the outer spaces, even after a detour through another type.
  await input(app, '请输入自定义换车类型').pressSequentially(' Flat tyre ')
  for (const name of ['事故换车', '自定义']) await answer(app, '换车类型', name)
  // Going to 否 and back to 是 must bring the old card's amount back, not leave it empty.
  for (const name of ['否', '是']) await answer(app, '是否更换ETC卡', name)
  await expect(input(app, '旧ETC卡金额')).toHaveValue('1840')
  await answer(app, '是否更换ETC卡', '否')
  await expect(input(app, '总金额')).toHaveValue('3300')
  await enterAmount(app, '客户欠款', '1300')
  await pick(app, '(新)车牌号', `${car?.carNumber}`)
  await button(app, '修改').click()
  await app.expectRoute('/pages/form/success')

  expect((await app.lastCall('PUT /form/order-change/update')).body).toMatchObject({
    id: 3,
    status: 0,
    changeType: 99,
    changeTypeName: 'Flat tyre',
    changeCarId: car?.id,
    sign: expect.stringMatching(/./),
    etcNumber: '',
    changeEtcNumber: '',
    etcMoney: 0,
    etcCardPhoto: [],
    totalMoney: 3300,
    payDetails: [paid(1, 2000), paid(6, '1300')],
  })
  expect(await app.stored('change-27')).toBeUndefined()
})

test("a change of car begun for one order is not offered for the next, with its customer's signature", async ({
  app,
}) => {
  const signature = field(app, '客户签字').getByRole('img')
  await app.open('/pages/form/change/save')
  await choose(app, '订单号', orderNumber(3))
  await signAsCustomer(app)
  await input(app, '备注').fill('バンパー')

  await app.open('/pages/form/change/save')
  await choose(app, '订单号', orderNumber(5))
  // The draft belongs to order 3. Choosing order 5 leaves signature and remark empty, and only
  // choosing order 3 again offers 继续填写.
  await expect(signature).toBeHidden()
  await expect(input(app, '备注')).toHaveValue('')

  await choose(app, '订单号', orderNumber(3))
  await button(app.page.getByRole('dialog'), '继续填写').click()
  await expect(signature).toBeVisible()
  await expect(input(app, '备注')).toHaveValue('バンパー')
})

test('a new signature holds the submit back until it is stored, and is not lost when that fails', async ({
  app,
}) => {
  const sign = field(app, '客户签字')
  await app.open('/pages/form/change/save?change_id=3')
  const upload = await app.hold('POST /infra/file/post-policy')
  await signOnSlowLine(app)
  await button(app, '修改').click()
  await app.expectToast('签名还在上传，请稍后提交')
  // The failures are laid before the held call is released, otherwise the upload could get through
  // and there would be nothing to retry.
  const repairs = await Promise.all(UPLOADS.map((call) => app.fail(call, 'abort')))
  upload.release()
  await app.expectToast('签名上传失败')
  repairs.forEach((repair) => repair())
  await button(sign, '重试').click()
  // Waits for the retry to end, since a submit during the upload is turned away as above.
  await expect(button(sign, '移除')).toBeHidden()
  await button(app, '修改').click()
  await app.expectRoute('/pages/form/success')
  expect((await app.lastCall('PUT /form/order-change/update')).body).toMatchObject({
    sign: expect.stringContaining('/images/sign/'),
  })
})

test('an invoice goes only to the latest change of car, whose own the server would replace', async ({
  app,
  office,
}) => {
  const first = (await office.rows('order-change')).find(({ id }) => id === 3)
  const createTime = '2031-01-01 10:00:00'
  // The undefined id overrides the copied one, so the new record gets its own, and the createTime
  // in 2031 makes it the latest. Record 3 is then refused an invoice before a request is made.
  const [latest] = await office.insert('order-change', [{ ...first, id: undefined, createTime }])
  await app.open('/pages/form/change/detail?id=3')
  await button(app, '上传 发票').click()
  await answerDialog(app, '提交')
  await app.expectToast('此订单有更新的记录，请在最新的一条中上传发票')
  expect(app.calls('POST /form/order-change/addInvoice')).toEqual([])

  await app.open(`/pages/form/change/detail?id=${latest?.id}`)
  await button(app, '上传 发票').click()
  await answerDialog(app, '提交')
  await expect(dialog(app)).toBeHidden()
  expect(app.calls('POST /form/order-change/addInvoice')).toHaveLength(1)
})

test('a signature is asked for anew for another order or car', async ({ app, office }) => {
  const sign = field(app, '客户签字')
  const [car, other] = await office.rows<{ carNumber: string }>('cars')
  await app.open('/pages/form/change/save')
  await signAsCustomer(app)
  await choose(app, '订单号', orderNumber(3))
  await pick(app, '(新)车牌号', `${car?.carNumber}`)
  // Filling in an order and a car for the first time keeps the signature. Replacing one of them,
  // as below, drops it.
  await expect(sign.getByRole('img')).toBeVisible()

  await choose(app, '订单号', orderNumber(5))
  await app.expectToast('订单或新车已变更，请客户重新签名')
  await expect(sign.getByRole('img')).toBeHidden()

  // This hold is not released, so the car changes while the signature is still uploading, and the
  // signature must go all the same.
  await app.hold('POST /infra/file/post-policy')
  await signOnSlowLine(app)
  await expect(sign.getByRole('img')).toBeVisible()
  await pick(app, '(新)车牌号', `${other?.carNumber}`)
  await app.expectToast('订单或新车已变更，请客户重新签名')
  await expect(sign.getByRole('img')).toBeHidden()
})
