import type { App } from './support/app.ts'
import { decide } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, scrollToEnd } from './support/screen.ts'

const PICK_UP = '/pages/form/get_car/detail'
const PICK_UP_PDF = '/pages/form/get_car/pdf'
const RETURN = '/pages/form/return_car/detail'
const CHANGE = '/pages/form/change/detail'

const recordRow = (app: App, label: string) =>
  app.screen
    .locator('dl')
    .filter({ has: app.page.getByText(label, { exact: true }) })
    .last()
    .locator('> dd')

async function fromMenu(app: App, action: string) {
  await button(app, '操作').click()
  await button(app, action).click()
}

/** The address that a tap hands to the system browser. */
async function linkOpenedBy(app: App, tap: () => Promise<void>) {
  const opening = app.page.context().waitForEvent('page')
  await tap()
  const hosted = await opening
  await hosted.waitForURL(/#/)
  await hosted.close()
  return hosted.url()
}

test('a reviewer rejects one pick-up with a remark and approves a mended one', async ({ app, office }) => {
  const pickUp = await office.patch('order-pick-up', 8, { oilGunColor: null, unknownToTheApp: 'kept' })
  // It was filed twice.
  await office.insert('order-pick-up', [{ ...pickUp, id: undefined, status: 9 }])
  await app.openAs('reviewer', `${PICK_UP}?order_id=MV260841005`)
  await expect(recordRow(app, '收款方式 Payout Methods')).toHaveText('现金 cash：1100JPY')
  await expect(recordRow(app, '油枪颜色 The color of the refueling')).toHaveText('-')
  await expect(button(app, '上传 发票')).toBeHidden()
  expect((await app.lastCall('GET /form/follow-updates/page')).query).toMatchObject({
    byId: '8',
    form_type: '1',
  })

  await scrollToEnd(app)
  await decide(app, '不通过', '证件照片看不清')
  await app.expectToast('操作成功')
  await expect(app.screen.getByRole('status')).toBeInViewport()
  expect((await app.lastCall('POST /form/order-pick-up/reviewer')).body).toMatchObject({
    id: 8,
    status: 3,
    checkRemark: '证件照片看不清',
    reviewerUserId: 3,
    reviewerNickName: '鈴木 一郎',
    totalMoney: 1100,
    unknownToTheApp: 'kept',
  })
  await expect(app.screen.getByText('证件照片看不清')).toBeVisible()

  await button(app, '下载 PDF').click()
  await app.screen.getByRole('option', { name: '日文' }).click()
  expect(await linkOpenedBy(app, () => button(app, '确认').click())).toMatch(
    /#\/pages\/form\/get_car\/detail\?id=8&token=.+&autoDownload=1&lang=2$/,
  )

  await app.open(`${PICK_UP}?id=6`)
  await decide(app, '通过')
  await app.expectToast('操作成功')
  expect((await app.lastCall('POST /form/order-pick-up/reviewer')).body).toMatchObject({ id: 6, status: 2 })
  await expect(app.screen.getByRole('heading', { name: '电子合约' })).toBeVisible()
  const stored = await office.rows<{ id: number; status: number }>('order-pick-up')
  expect([6, 8].map((id) => stored.find((record) => record.id === id)?.status)).toEqual([2, 3])
})

test('without an id or an order number no pick-up is asked for', async ({ app }) => {
  await app.signIn('reviewer')
  for (const route of [PICK_UP, PICK_UP_PDF]) {
    await app.open(route)
    await expect(app.screen.getByText('暂无数据')).toBeVisible()
    await expect(button(app, '通过')).toBeHidden()
  }
  expect(app.calls('/form/*')).toEqual([])

  await app.open(`${PICK_UP_PDF}?id=9`)
  await expect(app.screen.getByText('订单最新还车时间：')).toBeVisible()
  await expect(recordRow(app, '收款凭证').locator('img')).toHaveAttribute('src', /thumbnail\/372x590!/)
  await button(app, '下载 PDF').click()
  expect(app.calls('GET /form/order-pick-up/get')).toHaveLength(1)
  expect(app.calls('POST /form/*')).toEqual([])
})

test('an approved return gets its invoice photo, its formal invoice and its PDF', async ({ app, office }) => {
  const dialog = app.screen.getByRole('dialog')
  await app.openAs('driver', `${RETURN}?id=5`)

  await test.step('the photo is sent only once it is stored', async () => {
    await fromMenu(app, '上传发票')
    const upload = await app.hold('POST /infra/file/post-policy')
    await app.choosePhotos(button(app, '从相册选择'))
    await upload.arrived
    await button(app, '提交').click()
    await app.expectToast('图片尚未上传完成')
    await app.page.goBack()
    await app.expectToast('图片尚未上传完成')
    upload.release()
    await expect(dialog.getByRole('button', { name: /删除/ })).toBeVisible()
    await app.page.goBack()
    await fromMenu(app, '上传发票')
    await button(app, '提交').click()
    await expect(recordRow(app, '附件发票').getByRole('button')).toHaveCount(1)
    expect(app.calls('POST /form/order-return/addInvoice').map(({ body }) => body)).toEqual([
      { orderId: 'MV260841013', invoicePhoto: [expect.stringContaining('images/up/')] },
    ])
  })

  await test.step('a removal that is cancelled changes nothing', async () => {
    await fromMenu(app, '上传发票')
    await dialog.getByRole('button', { name: /删除/ }).click()
    await button(app, '取消').click()
    await fromMenu(app, '上传发票')
    await expect(dialog.getByRole('button', { name: /删除/ })).toBeVisible()
    await button(app, '取消').click()
  })

  await test.step('the formal invoice is applied for once, and its dialog stays until the reply', async () => {
    const fill = async (position: number, item: string, amount: string) => {
      const group = dialog.getByRole('group', { name: `项目 ${position}` })
      await group.getByRole('button', { name: '请选择项目名称' }).click()
      await app.screen.getByRole('option', { name: item }).click()
      await button(app, '确定').click()
      await group.getByRole('textbox').fill(amount)
    }
    const [order] = (await office.rows<{ customerName: string }>('orders')).slice(12)
    await fromMenu(app, '新增电子发票')
    await fill(1, 'ETC利用料', '4,680')
    await app.page.goBack()
    await fromMenu(app, '新增电子发票')
    await button(app, '+ 新增项目').click()
    await button(app, '提交').click()
    await app.expectToast('项目名称不能为空')
    await fill(2, '燃料代', '3200')
    await expect(recordRow(app, '税额（10%）')).toHaveText('716 JPY')

    const application = await app.hold('POST /form/returnInvoice/apply')
    await button(app, '提交').click()
    await application.arrived
    await dialog.press('Escape')
    await expect(button(app, '取消')).toBeDisabled()
    application.release()
    await expect(recordRow(app, '状态')).toHaveText('待审核')
    expect(app.calls('POST /form/returnInvoice/apply').map(({ body }) => body)).toEqual([
      {
        returnFormId: 5,
        recipientName: order?.customerName,
        items: [
          { itemConfigId: 2, description: 'ETC利用料', amount: 4680 },
          { itemConfigId: 3, description: '燃料代', amount: 3200 },
        ],
      },
    ])
  })

  await test.step('the menu leads to the hosted page, and offers no second invoice', async () => {
    await button(app, '操作').click()
    await expect(app.screen.getByRole('button', { name: /电子发票/ })).toBeHidden()
    expect(await linkOpenedBy(app, () => button(app, '下载合约').click())).toMatch(
      /#\/pages\/form\/return_car\/detail\?id=5&token=.+&autoDownload=1$/,
    )
  })
})

test('the action button is dragged without opening, and stays within its bounds', async ({ app, page }) => {
  await page.setViewportSize({ width: 375, height: 667 })
  await app.openAs('driver', `${RETURN}?id=1`)
  const toggle = button(app, '操作')
  await expect.poll(() => toggle.boundingBox()).toMatchObject({ x: 307, y: 501 })
  await toggle.hover()
  await page.mouse.down()
  await page.mouse.move(5, 5, { steps: 3 })
  await page.mouse.up()
  expect(await toggle.boundingBox()).toMatchObject({ x: 12, y: 96 })

  await toggle.click()
  await expect(button(app, '下载电子发票')).toBeInViewport({ ratio: 1 })
  await button(app, '收起').click()
  await fromMenu(app, '添加后续')
  await expect(app.screen.getByPlaceholder('请输入后续动态内容')).toBeVisible()
})

test('an issued invoice is opened from the file cache, and a hidden one is not applied for again', async ({
  app,
  page,
  office,
}) => {
  await app.openAs('driver', `${RETURN}?id=1`)
  await expect(recordRow(app, '状态')).toHaveText('已通过，已发送')
  const download = page.waitForEvent('download')
  await fromMenu(app, '下载电子发票')
  expect((await download).suggestedFilename()).toMatch(/\.pdf$/)

  await office.patch('order-return', 1, { status: 2 })
  await app.fail('GET /form/returnInvoice/*', { status: 403 })
  await app.open(`${RETURN}?id=1`)
  await expect(recordRow(app, '申请发票')).toHaveText('暂无权限')
  await button(app, '操作').click()
  await expect(button(app, '下载合约')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /电子发票/ })).toBeHidden()
})

test('a change of car takes an invoice photo, which a hasty decision does not lose', async ({ app }) => {
  await app.openAs('manager', `${CHANGE}?id=3`)
  await button(app, '上传 发票').click()
  await app.choosePhotos(button(app, '从相册选择'))
  await expect(app.screen.getByRole('button', { name: /删除/ })).toBeVisible()
  const attaching = await app.hold('POST /form/order-change/addInvoice')
  await button(app, '提交').click()
  await attaching.arrived
  await app.fail('GET /form/order-change/get', 'abort', { times: 1 })
  attaching.release()
  await app.expectToast(/网络/)
  await expect(recordRow(app, '发票')).toHaveText('未上传')

  await decide(app, '通过')
  await app.expectToast('记录已有变化，未提交。请核对最新内容后再操作')
  await expect(recordRow(app, '发票').getByRole('button')).toHaveCount(1)
  expect(app.calls('POST /form/order-change/reviewer')).toEqual([])
  await decide(app, '通过')
  await app.expectToast('操作成功')
  expect((await app.lastCall('POST /form/order-change/reviewer')).body).toMatchObject({
    id: 3,
    status: 2,
    invoicePhoto: [expect.stringContaining('images/up/')],
  })
})
