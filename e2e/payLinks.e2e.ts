import type { PaymentOrder } from '../sandbox/orders/paymentSeed.ts'
import { choose, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { scanQrCode } from './support/qrCode.ts'
import { button, clipboard, dialog, row, tab } from './support/screen.ts'

const LIST_PAGE = '/pages/mine/order/index'
const CREATE_LINK = 'POST /api/payment/createPaymentOrder'
const BILL = { amountValue: 1500, currency: 'JPY', orderId: 'MV260841018', description: '燃料代' }
const LOG = `/pages/order/payLogs?orderId=${BILL.orderId}`
/** As a link is once its dialog has stood open for long. */
const LAPSED = { paymentUrl: 'https://pay.example/lapsed', paymentSessionExpiryTime: '2020-01-01 00:00:00' }

test('a payment link is made once, renewed when it has expired, and saved as a code', async ({
  app,
  office,
  page,
}) => {
  const payments = async () =>
    (await office.rows<PaymentOrder>('paymentOrders')).filter(({ orderId }) => orderId === 'MV260841018')
  const bill = { currency: 'USD', orderId: 'MV260841018', description: '燃料代,延長料金', remark: '补差价' }
  await app.signIn('manager')

  await test.step('a double tap makes one link', async () => {
    await app.open(LIST_PAGE)
    await tab(app, '已取消').click()
    await button(app, '支付链接').click()
    await app.screen.getByLabel('订单金额').fill('120.5')
    await app.page.goBack()
    await button(app, '支付链接').click()
    await expect(app.screen.getByLabel('订单金额')).toHaveValue('120.5')
    await choose(app, '货币类型', 'USD')
    await choose(app, '账单描述', '燃料代', '延長料金')
    await dialog(app, '选择账单描述').getByRole('button', { name: /^确/ }).click()
    await expect(picker(app, '账单描述')).toHaveText('延長料金、燃料代')
    await button(dialog(app, '生成支付链接'), '确定').click()
    await app.expectToast('请输入账单描述')
    await app.screen.getByLabel('账单备注').fill(bill.remark)
    const held = await app.hold(CREATE_LINK)
    await button(app, '确定').dblclick()
    await held.arrived
    await expect(button(dialog(app, '生成支付链接'), '关闭')).toBeDisabled()
    await expect(button(app, '取消')).toBeDisabled()
    held.release()
    await button(app, '复制链接').click()
    await app.expectToast('复制成功')
    expect(app.calls(CREATE_LINK).map(({ body }) => body)).toEqual([{ ...bill, amountValue: '120.5' }])
    expect(await payments()).toMatchObject([{ paymentUrl: await clipboard(app) }])
    await button(app, '关闭').click()
    await button(app, '支付链接').click()
    await expect(app.screen.getByLabel('订单金额')).toHaveValue('')
  })

  await test.step('the log lists it, and copies it as it is', async () => {
    await app.open(LOG)
    await expect(row(app, '金额')).toHaveText('120.5 USD')
    await button(app, '点击复制').click()
    await app.expectToast('复制成功')
    expect(await payments()).toHaveLength(1)
  })

  await test.step('once expired it is made again before it is handed out', async () => {
    for (const { id } of await payments()) {
      await office.patch('paymentOrders', id, { paymentSessionExpiryTime: '2020-01-01 00:00:00' })
    }
    await app.open(LOG)
    for (const reply of [{ body: { code: 0, msg: '' } }, { status: 500 }, { status: 502 }]) {
      await app.fail(CREATE_LINK, reply, { times: 1 })
      await button(app, '生成二维码').click()
      await app.expectToast('生成支付链接失败')
      await expect(dialog(app, '支付二维码')).toBeHidden()
    }
    await app.fail(CREATE_LINK, { body: { code: 1, msg: '订单已取消' } }, { times: 1 })
    await button(app, '生成二维码').click()
    await app.expectToast('订单已取消')
    await app.expectNoToast()

    // Both taps come before the loading mask can take the second.
    await button(app, /^待支付 ?重新生成/).evaluate((link: HTMLElement) => [link.click(), link.click()])
    await app.expectToast('复制成功')
    await expect(button(app, '点击复制')).toBeVisible()
    expect(await payments()).toMatchObject([{}, { ...bill, amount: 120.5, paymentUrl: await clipboard(app) }])
  })

  await test.step('the saved picture scans as the new link', async () => {
    await button(app, '生成二维码').click()
    const [download] = await Promise.all([page.waitForEvent('download'), button(app, '保存图片').click()])
    await app.expectToast('已保存到相册')
    expect(await scanQrCode(page, await download.path())).toBe((await payments()).at(-1)?.paymentUrl)
    expect(await payments()).toHaveLength(2)
  })

  await test.step('a link whose reply was lost is found again, and not made twice', async () => {
    for (const { id } of await payments()) {
      await office.patch('paymentOrders', id, { paymentSessionExpiryTime: '2020-01-01 00:00:00' })
    }
    await app.open(LOG)
    await app.fail(CREATE_LINK, 'lose-reply', { times: 1 })
    const renew = button(app, /^待支付 ?重新生成/).first()
    await renew.click()
    await app.expectToast('生成支付链接失败')
    await renew.click()
    await app.expectToast('复制成功')
    expect((await payments()).map(({ paymentUrl }) => paymentUrl).slice(2)).toEqual([await clipboard(app)])
  })
})

test('a link that has lapsed behind its dialog is made anew before it is copied', async ({ app, office }) => {
  const refusal = await app.fail('/device/billingItem/enabledList', { status: 403 })
  await app.openAs('manager', LIST_PAGE)
  await tab(app, '已取消').click()
  await button(app, '支付链接').click()
  await app.screen.getByLabel('订单金额').fill('1500')
  await picker(app, '账单描述').click()
  await expect(dialog(app, '选择账单描述')).toContainText('加载失败')
  refusal()
  await button(dialog(app, '选择账单描述'), '重试').click()
  await dialog(app, '选择账单描述').getByRole('option', { name: '燃料代' }).click()
  await dialog(app, '选择账单描述').getByRole('button', { name: /^确/ }).click()
  await app.screen.getByLabel('账单备注').fill('补差价')
  await app.fail(CREATE_LINK, { body: { code: 0, ...LAPSED } }, { times: 1 })
  await button(app, '确定').click()
  for (let copies = 0; copies < 2; copies++) {
    await button(app, '复制链接').click()
    await app.expectToast('复制成功')
  }
  const made = (await office.rows<PaymentOrder>('paymentOrders')).filter(({ remark }) => remark === '补差价')
  expect(made).toMatchObject([{ amount: 1500, paymentUrl: await clipboard(app) }])
})

async function addPayment(office: TestOffice, changes: Partial<PaymentOrder>) {
  await office.call('manager', CREATE_LINK, BILL)
  const made = (await office.rows<PaymentOrder>('paymentOrders')).at(-1)
  await office.patch('paymentOrders', made?.id ?? 0, changes)
}

test('a code that has lapsed on screen is drawn anew before it is saved', async ({ app, office, page }) => {
  await addPayment(office, LAPSED)
  await app.openAs('manager', LOG)
  await app.fail(CREATE_LINK, { body: { code: 0, ...LAPSED } }, { times: 1 })
  await button(app, '生成二维码').click()
  const code = dialog(app, '支付二维码').getByRole('img')
  const lapsedCode = await code.getAttribute('src')
  await button(app, '保存图片').click()
  await expect(code).not.toHaveAttribute('src', lapsedCode ?? '')
  const [download] = await Promise.all([page.waitForEvent('download'), button(app, '保存图片').click()])
  const payments = await office.rows<PaymentOrder>('paymentOrders')
  expect(await scanQrCode(page, await download.path())).toBe(payments.at(-1)?.paymentUrl)
})

test('a renewed link that has been paid meanwhile is not made once more, now or on another day', async ({
  app,
  office,
}) => {
  const renewed = { ...LAPSED, paymentUrl: 'https://pay.example/renewed' }
  // A charge of the same amount, which was paid while this one still could be.
  await addPayment(office, { ...renewed, status: 1, createTime: '2019-12-31 23:59:00' })
  await addPayment(office, LAPSED)
  await app.openAs('manager', LOG)
  await app.fail(CREATE_LINK, { body: { code: 0, ...renewed } }, { times: 1 })
  const renew = button(app, /^待支付 ?重新生成/)
  await renew.click()
  await app.expectToast('复制成功')
  await renew.click()
  await app.expectToast('款项已变为“支付成功”，未生成新链接')

  await addPayment(office, { ...renewed, status: 1 })
  await app.open(LOG)
  await tab(app, '已失效').click()
  await button(app, /^已失效 ?重新生成/).click()
  await app.expectToast('款项已变为“支付成功”，未生成新链接')
  // What has been paid is the other: the list must not show two payments of it.
  await app.settle()
  await expect(button(app, /^已失效 ?重新生成/)).toBeVisible()
})

test('a lapsed link gives its renewal for as long as that can be paid', async ({ app, office }) => {
  await addPayment(office, LAPSED)
  await office.call('manager', CREATE_LINK, BILL)
  await app.openAs('manager', LOG)
  await tab(app, '已失效').click()
  await button(app, /^已失效 ?重新生成/).click()
  await app.expectToast('复制成功')
  const renewal = (await office.rows<PaymentOrder>('paymentOrders')).at(-1)
  expect([await clipboard(app), app.calls(CREATE_LINK)]).toEqual([renewal?.paymentUrl, []])
})

test('a phone whose clock is ahead hands out the standing link, and makes no other', async ({
  app,
  office,
  page,
}) => {
  await office.call('manager', CREATE_LINK, BILL)
  await page.clock.setSystemTime(Date.now() + 2 * 3_600_000)
  await app.openAs('manager', LOG)
  await button(app, '点击复制').click()
  await app.expectToast('复制成功')
  expect(app.calls(CREATE_LINK)).toEqual([])
})
