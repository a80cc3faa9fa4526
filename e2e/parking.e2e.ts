import type { App } from './support/app.ts'
import { addPhotos, decide, field, photosOf } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, cards, pullDown } from './support/screen.ts'

const SAVE_PAGE = '/pages/form/parking/save'
const DETAIL_PAGE = '/pages/form/parking/detail'
const SUCCESS_PAGE = '/pages/form/success'

const verdict = (app: App, item: string, name: string) => button(field(app, item), name)

test('a parking record goes from draft to rejected, mended and approved', async ({
  app,
  secondApp: reviewer,
  office,
}) => {
  test.slow()
  const newForm = `${SAVE_PAGE}?car_id=12&car_number=品川`
  const remark = app.screen.getByLabel('备注')
  await app.signIn('driver')

  await test.step('the driver fills it in, and finds it again after a reload', async () => {
    await app.open(newForm)
    await expect(app.screen.getByText('成田国際空港')).toBeVisible()
    await verdict(app, '外清扫', '不符合').click()
    await verdict(app, '内清扫', '不符合').click()
    await verdict(app, '是否满油', '符合').click()
    await addPhotos(app, '清洗拍照')
    await remark.fill('3階 B-12')
    await app.open(newForm)
    await expect(remark).toHaveValue('3階 B-12')
    await expect(verdict(app, '外清扫', '不符合')).toHaveAttribute('aria-pressed', 'true')
  })

  await test.step('it is sent once it is whole, and only once', async () => {
    await button(app, '提交').click()
    await app.expectToast('停车场收费牌')
    await addPhotos(app, '停车场收费牌')
    await button(app, '提交').click()
    await expect(app.screen.getByText('填写成功')).toBeVisible()
    expect((await app.lastCall('POST /form/parking/create')).body).toEqual({
      id: null,
      carId: '12',
      carNumber: '品川',
      carWaiClear: 0,
      carNeiClear: 0,
      carIsFullOil: 1,
      clearPhoto: [expect.stringContaining('images/parking/')],
      parkingPhoto: [expect.stringContaining('images/parking/')],
      parkingAddress: expect.stringContaining('成田国際空港'),
      latitude: 35.772,
      longitude: 140.3929,
      location: null,
      remark: '3階 B-12',
    })
    await app.page.goBack()
    await expect(button(app, '已提交')).toBeDisabled()
    expect(await app.stored('parking-12')).toBeUndefined()
  })

  const stored = async () => (await office.rows<{ id: number; status: number }>('parking')).at(-1)
  const detail = `${DETAIL_PAGE}?id=${(await stored())?.id}`

  await test.step('the reviewer finds it and rejects it, at the second try', async () => {
    await reviewer.openAs('reviewer', '/pages/form/record/check')
    await cards(reviewer).first().click()
    await reviewer.expectRoute(DETAIL_PAGE)
    await reviewer.fail(
      'POST /form/parking/reviewer',
      { body: { code: 400, msg: '请稍后再试' } },
      { times: 1 },
    )
    await decide(reviewer, '不通过', '看板が読めません')
    await reviewer.expectToast('请稍后再试')
    await expect(reviewer.screen.getByText('审批人')).toBeHidden()
    await decide(reviewer, '不通过', '看板が読めません')
    await expect(reviewer.screen.getByText('审批人：鈴木 一郎')).toBeVisible()
  })

  await test.step('the driver reads why and mends it', async () => {
    await app.open(detail)
    await expect(app.screen.getByText('看板が読めません')).toBeVisible()
    await button(app, '修改').click()
    await app.expectRoute(SAVE_PAGE)
    await photosOf(app, '停车场收费牌').click()
    await addPhotos(app, '停车场收费牌')
    await button(app, '修改').click()
    await app.expectRoute(SUCCESS_PAGE)
    await expect(app.screen.getByText('修改成功')).toBeVisible()
    expect(await stored()).toMatchObject({
      status: 4,
      remark: '3階 B-12',
      parkingPhoto: [expect.any(String)],
    })
    for (const below of [SAVE_PAGE, DETAIL_PAGE]) {
      await app.page.goBack()
      await app.expectRoute(below)
    }
    await expect(app.screen.getByText('待重新审核，请等待')).toBeVisible()
  })

  await test.step('the reviewer pulls down for it, approves it and adds a note', async () => {
    await pullDown(reviewer)
    await decide(reviewer, '通过')
    await expect(reviewer.screen.getByText('审核已通过，你无需审核')).toBeVisible()
    await button(reviewer, '添加 后续').click()
    await reviewer.screen.getByPlaceholder('请输入后续动态内容').fill('鍵は事務所に返却済み')
    await button(reviewer, '提交').click()
    await expect(reviewer.screen.getByRole('listitem').getByText('鍵は事務所に返却済み')).toBeVisible()
    expect((await reviewer.lastCall('GET /form/follow-updates/page')).query).toMatchObject({ form_type: '7' })
    expect(await stored()).toMatchObject({ status: 2 })
  })

  await test.step('the window for its PDF opens with the tap, and closes when the server cannot be reached', async () => {
    await reviewer.fail('GET /system/auth/get-permission-info', 'abort', { times: 1 })
    const opening = reviewer.page.waitForEvent('popup')
    await button(reviewer, '下载 PDF').click()
    await expect.poll(async () => (await opening).isClosed()).toBe(true)
    await reviewer.expectToast('网络连接异常 请稍后再试!')
  })

  await test.step('its PDF is left to the hosted page, with a token that is still good', async () => {
    await reviewer.settle()
    const lapsed = await reviewer.stored('App-Token')
    await office.expireTokens()
    const opening = reviewer.page.context().waitForEvent('page')
    await button(reviewer, '下载 PDF').click()
    const hosted = await opening
    await expect(hosted).toHaveURL(/#\/pages\/form\/parking\/detail\?id=\d+&token=.+&autoDownload=1$/)
    expect(hosted.url()).not.toContain(lapsed)
    await expect(hosted.getByText('hosted by the server')).toBeVisible()
  })
})

test('the draft follows the car picked, and an edit shows no form until its record is there', async ({
  app,
  office,
}) => {
  const [car] = await office.rows<{ id: number; carNumber: string }>('cars')
  await app.openAs('driver', SAVE_PAGE)
  await app.screen.getByRole('button', { name: /^车辆选择/ }).click()
  await app.screen.getByRole('option', { name: car?.carNumber }).click()
  await app.screen.getByLabel('备注').fill('3階')
  await app.hide()
  expect(await app.stored(`parking-${car?.id}`)).toContain(car?.carNumber)

  const mend = await app.fail('GET /form/parking/get', 'abort')
  await app.open(`${SAVE_PAGE}?parking_id=4`)
  await expect(button(app, '重试')).toBeVisible()
  await expect(button(app, '修改')).toBeHidden()
  await mend()
  await button(app, '重试').click()
  await expect(app.screen.getByLabel('备注')).toHaveValue('3階 B-12')
})
