/*
 * Checks that handover forms survive the app being killed, and that nothing is filed twice. A
 * table describes three forms as data: how to open them, what to fill in and what should then be
 * on record. A loop turns its entries into tests that kill the app after each step, and once more
 * between the filing and its reply. The other tests borrow entries from the table for narrower
 * cases: uploads cut short, a signature stored late, and a phone with no storage left.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import {
  addPhotos,
  answer,
  choose,
  field,
  input,
  photosOf,
  pick,
  signAsCustomer,
  tapSubmit,
  tick,
} from './support/formSteps.ts'
import { confirmOrder, explainContract, paid } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

/** What is typed later than this before the end may be lost. */
const LAST_WORDS_MS = 500
const ALREADY_FILED = '此前填写的内容已提交，请在记录中核对'

/**
 * Takes the app as an argument because the table is built before any test has one.
 */
type Step = (app: App) => Promise<unknown>

/**
 * Like the three helpers after it, this fixes the words when the table is built and acts once the
 * loop hands over the app.
 */
const photo =
  (label: string): Step =>
  (app) =>
    addPhotos(app, label)
const says =
  (question: string, name: string): Step =>
  (app) =>
    answer(app, question, name)
const ticks =
  (name: string): Step =>
  (app) =>
    tick(app, name)
const types =
  (name: string, text: string): Step =>
  (app) =>
    input(app, name).fill(text)

interface Handover {
  /**
   * Names both the office's rows and the create call, so the two have to agree.
   */
  family: string
  orderId: string
  /**
   * The key under which the app keeps the draft; nothing may be left there after filing.
   */
  draft: string
  /**
   * Run in this order, with a kill and a reopening after each, so a step finds the form as
   * restored, not as it was left.
   */
  steps: Step[]
  open: Step
  /** After a kill. */
  reopen: Step
  /** What whoever reopens the form sees once it has been filed. */
  seeFiled: Step
  /**
   * Compared with toMatchObject: fields not listed here are ignored, but listed ones must match in
   * type too. The '2500' typed as fuel costs has to arrive as the number 2500.
   */
  filed: object
}

const openHandover =
  (folder: string, orderId: string): Step =>
  async (app) => {
    await app.open(`/pages/form/${folder}/save?order_id=${orderId}`)
    await confirmOrder(app)
  }

const openChange: Step = async (app) => {
  await app.open('/pages/form/change/save')
  await choose(app, '订单号', orderNumber(5))
}

/**
 * Waits for a dialog that offers to continue, so it suits a reopening. The first opening has to
 * use openChange, or the click would wait in vain.
 */
const resumeChange: Step = async (app) => {
  await openChange(app)
  await button(app.page.getByRole('dialog'), '继续填写').click()
}

const handovers: Record<string, Handover> = {
  'pick-up': {
    family: 'order-pick-up',
    orderId: orderNumber(1),
    draft: `get_car-${orderNumber(1)}`,
    open: openHandover('get_car', orderNumber(1)),
    reopen: openHandover('get_car', orderNumber(1)),
    steps: [
      photo('证件上传'),
      says('车辆现况', '完好'),
      photo('车辆照片'),
      photo('玻璃照片'),
      says('是否需要ETC卡', '否'),
      says('是否满油', '是'),
      photo('油表照片'),
      ticks('チャイルドシート'),
      ticks('客户欠款'),
      types('备注', '钥匙两把'),
      explainContract,
      signAsCustomer,
    ],
    // Does not confirm the order: the save address of a filed pick-up leads on to the update page,
    // which must show the remark that was filed.
    async seeFiled(app) {
      await app.open(`/pages/form/get_car/save?order_id=${orderNumber(1)}`)
      await app.expectRoute('/pages/form/get_car/update')
      await expect(input(app, '备注')).toHaveValue('钥匙两把')
    },
    filed: { vehicle: '完好 Intact', remark: '钥匙两把', totalMoney: 2200, payDetails: [paid(6, 2200)] },
  },
  return: {
    family: 'order-return',
    orderId: orderNumber(3),
    draft: `return-${orderNumber(3)}`,
    open: openHandover('return_car', orderNumber(3)),
    reopen: openHandover('return_car', orderNumber(3)),
    steps: [
      says('车辆现况', '完好'),
      photo('车辆照片'),
      says('全车玻璃情况', '完好'),
      photo('玻璃图片'),
      says('是否满油', '否'),
      types('油费金额', '2500'),
      photo('油表照片'),
      photo('钥匙确认'),
      ticks('回收欠款'),
      ticks('客户欠款'),
      types('备注', '钥匙两把'),
    ],
    async seeFiled(app) {
      await openHandover('return_car', orderNumber(3))(app)
      await app.expectToast(ALREADY_FILED)
      await expect(button(app, '已提交')).toBeDisabled()
    },
    filed: { fuelCosts: 2500, remark: '钥匙两把', totalMoney: 4000, payDetails: [paid(6, 4000)] },
  },
  'change of car': {
    family: 'order-change',
    orderId: orderNumber(5),
    draft: `change-${orderNumber(5)}`,
    open: openChange,
    reopen: resumeChange,
    steps: [
      says('换车类型', '故障换车'),
      (app) => pick(app, '(新)车牌号', '77-43'),
      photo('.新.车辆照片'),
      says('是否更换ETC卡', '否'),
      says('是否追加项目', '是'),
      types('追加项目内容', 'レッカー代'),
      types('追加项目金额', '2200'),
      ticks('客户欠款'),
      signAsCustomer,
      types('备注', '钥匙两把'),
    ],
    async seeFiled(app) {
      await resumeChange(app)
      await app.expectToast(ALREADY_FILED)
      await expect(button(app, '已提交')).toBeDisabled()
    },
    filed: { changeType: 1, projectContent: 'レッカー代', totalMoney: 2200, remark: '钥匙两把' },
  },
}

/** The signature is not stored yet. */
async function drawOnly(app: App) {
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(app.page)
  await button(app.page.getByRole('dialog', { name: '签名板' }), '确认').click()
  await expect(button(field(app, '客户签字'), '移除')).toBeAttached()
}

// The pick-up alone has twelve steps, and each costs a kill and a full reopening.
test.describe.configure({ timeout: 120_000 })
test.beforeEach(({ app }) => app.signIn('driver'))

for (const [name, handover] of Object.entries(handovers)) {
  test(`a ${name} loses nothing to a kill after any step, and is not filed twice`, async ({
    app,
    office,
    page,
  }) => {
    const { family, orderId, draft, steps, open, reopen, seeFiled, filed } = handover
    const recordsOfOrder = async () => (await office.rows(family)).filter((row) => row.orderId === orderId)
    // Rows the order already had are cut off the list later, so that only what this test filed is
    // compared.
    const earlier = await recordsOfOrder()

    // Has to come before the form opens: the page's timers must be set on the installed clock for
    // runFor to move them.
    await page.clock.install()
    await open(app)
    for (const step of steps) {
      await step(app)
      // Lets a save that is due within the half second happen before the kill, without waiting in
      // real time.
      await page.clock.runFor(LAST_WORDS_MS)
      await app.kill()
      await reopen(app)
    }

    // Withholds one reply. A second create call would not be held, and would show up as a second
    // row.
    const reply = await app.hold(`POST /form/${family}/create`, { times: 1 })
    // A return whose debts are on their way would ask first.
    await app.settle()
    await tapSubmit(app)
    await reply.arrived
    // The office has the record by now, but the app was never told; this is the moment at which a
    // form could be filed twice.
    await app.kill()
    await seeFiled(app)
    // Arrays must have the same length to match, so a second record fails here as surely as a
    // missing one.
    expect((await recordsOfOrder()).slice(earlier.length)).toMatchObject([filed])
    expect(await app.stored(draft)).toBeUndefined()
  })
}

test('what was still uploading when the app was killed is uploaded at the next opening', async ({ app }) => {
  const { open } = handovers['change of car'] as Handover
  await open(app)
  // Without a limit on times, this holds the signature's upload as well as those of the two
  // photos.
  const upload = await app.hold('POST /infra/file/post-policy')
  await app.choosePhotos(button(field(app, '.新.车辆照片'), '从相册选择'), { count: 2 })
  await upload.arrived
  await drawOnly(app)
  await app.kill()
  // Released after the kill, so the app that was waiting can make nothing of it; the next opening
  // has to upload anew.
  upload.release()

  // Opens without pressing 继续填写: the photos and the signature are expected back before that choice
  // is made.
  await open(app)
  await expect(photosOf(app, '.新.车辆照片')).toHaveCount(2)
  await expect(field(app, '客户签字').getByRole('img')).toBeVisible()
  // drawOnly saw this button while the signature was not stored, so its absence tells that the
  // upload went through.
  await expect(button(field(app, '客户签字'), '移除')).toBeHidden()
})

test("a customer's signature that is stored late stays the customer's, also behind the contract", async ({
  app,
}) => {
  const { open } = handovers['pick-up'] as Handover
  const signature = field(app, '客户签字')
  await open(app)
  // Never released, so the signature is certain to be unstored when the app is killed. The hold
  // further down catches the new attempt instead.
  await app.hold('POST /infra/file/post-policy', { times: 1 })
  await drawOnly(app)
  await app.kill()

  const upload = await app.hold('POST /infra/file/post-policy')
  await open(app)
  await upload.arrived
  // Opened while the upload is still held, so that the signature gets stored behind the dialog.
  await button(app, '讲解合约').click()
  upload.release()
  await expect(button(signature, '移除')).toBeHidden()
  await expect(signature.getByRole('img')).toBeAttached()
  await expect(app.page.getByRole('dialog', { name: '电子合约内容' })).toBeVisible()
})

test('a full phone says at once that it keeps no draft, and what it has filed is still known', async ({
  app,
  office,
  page,
}) => {
  const { open, seeFiled, family } = handovers['change of car'] as Handover
  await open(app)
  await addPhotos(app, '.新.车辆照片')
  await page.evaluate(() => {
    // Halving the size fills the storage almost to the last character. With room for 5,000,000,
    // the 8,388,608 are refused, 4,194,304 fit, then 524,288, and so on down to 1.
    for (let size = 2 ** 23; size >= 1; size /= 2) {
      try {
        localStorage.setItem(`other-${size}`, 'x'.repeat(size))
      } catch {
        // It takes no more of this size.
      }
    }
  })
  await pick(app, '(新)车牌号', '77-43')
  await app.expectToast('手机存储空间不足，未提交的内容可能无法保留')
  await answer(app, '换车类型', '故障换车')
  await answer(app, '是否更换ETC卡', '否')
  // The warning comes once: later answers, which cannot be kept either, must not repeat it.
  await app.expectNoToast()

  const count = (await office.rows(family)).length
  const reply = await app.hold(`POST /form/${family}/create`, { times: 1 })
  await tapSubmit(app)
  await reply.arrived
  await app.kill()
  await seeFiled(app)
  expect(await office.rows(family)).toHaveLength(count + 1)
})
