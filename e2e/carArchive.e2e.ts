/*
 * Checks the archive of a car: forms filed from the car turn up there, and its list copes with
 * paging, a failed page, a decision on one record and filters. The first test files real forms
 * through the app, the second inserts rows at the office so that their number and order are known.
 * The queries are checked as well, since a wrong filter could still give a plausible list.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import {
  addPhotos,
  answer,
  chooseAndConfirm,
  decide,
  field,
  input,
  pick,
  picker,
  submitForm,
} from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, cards, retryFailedPage, scrollToEnd } from './support/screen.ts'

const FORMS = 'GET /form/base/page'

test('forms filed from a car appear in its archive', async ({ app, office }) => {
  test.slow()
  // A space, & and # have a meaning of their own in an address, so a plate passed on without
  // escaping would arrive cut short.
  const plate = '練馬 500 & 18-00 #1'
  await office.patch('cars', 3, { carNumber: plate })
  await app.openAs('manager', '/pages/mine/car/detail?id=3')

  // Takes two steps back after submitting, first to the form and then to the car, where the next
  // form starts.
  async function submitAndComeBack(savePage: string) {
    await submitForm(app)
    for (const below of [savePage, '/pages/mine/car/detail']) {
      await app.page.goBack()
      await app.expectRoute(below)
    }
  }

  await button(app, '车辆停放').click()
  for (const item of ['外清扫', '内清扫', '是否满油']) await button(field(app, item), '符合').click()
  await addPhotos(app, '清洗拍照')
  await addPhotos(app, '停车场收费牌')
  await submitAndComeBack('/pages/form/parking/save')

  await button(app, '换车登记').click()
  await expect(input(app, '(原)车牌号')).toHaveValue(plate)
  await pick(app, '订单号', orderNumber(3))
  await answer(app, '换车类型', '事故换车')
  await pick(app, '(新)车牌号', '12-34')
  await answer(app, '是否更换ETC卡', '否')
  await submitAndComeBack('/pages/form/change/save')
  expect((await app.lastCall('POST /form/order-change/create')).body).toMatchObject({
    carId: '3',
    carNumber: plate,
  })

  await button(app, '车辆使用档案').click()
  await expect(cards(app, plate)).toHaveCount(2)
  await expect(cards(app, plate).filter({ hasText: '车辆停放' })).toContainText('待审核')
  await cards(app, plate).filter({ hasText: '换车登记' }).click()
  await app.expectRoute('/pages/form/change/detail')
})

test('the archive pages past a failure, filters at once and keeps a decided row in its place', async ({
  app,
  office,
}) => {
  const filed = { carId: 31, nickName: '王 小明', createTime: '2026-01-05 10:00:00' }
  // Twelve rows with the same time, of which the one at index 5 is pending. With the later voucher
  // that makes 13, more than one page of 10.
  await office.insert(
    'parking',
    Array.from({ length: 12 }, (_, index) => ({ ...filed, status: index === 5 ? 0 : 2 })),
  )
  await office.insert('voucher', [
    { ...filed, status: 2, nickName: '領収', createTime: '2026-01-06 10:00:00' },
  ])
  await app.openAs('manager', '/pages/mine/car/archives?car_id=31')
  await expect(app.screen.getByText('共 13 条记录')).toBeVisible()
  await expect(cards(app, '領収')).toBeVisible()
  await expect(cards(app, '領収').getByRole('heading')).toHaveCount(0)

  // The failure is set up after the first page has arrived, so it hits the second.
  const mend = await app.fail(FORMS, 'abort')
  await scrollToEnd(app)
  await expect(button(app, '加载失败，点击重试')).toBeVisible()
  mend()
  await retryFailedPage(app)
  await expect(cards(app)).toHaveCount(13)

  // The voucher comes first as the newest, then the twelve from the last inserted to the first,
  // which puts index 5 at 1 + (11 - 5) = 7.
  await expect(cards(app).nth(7)).toContainText('待审核')
  await cards(app, '待审核').click()
  await decide(app, '不通过', '写真が不鮮明')
  await app.expectToast('操作成功')
  await app.page.goBack()
  // The decided row keeps its place and only its status changes.
  await expect(cards(app).nth(7)).toContainText('审核不通过')
  await expect(app.screen.getByText('共 13 条记录')).toBeVisible()

  await button(app, '筛选').click()
  await chooseAndConfirm(app, '门店', ['新宿', '羽田', '成田'])
  await expect(picker(app, '门店')).toContainText('成田空港店,羽田空港店等3项')
  await button(app, '待审核').click()
  // The one pending row has just been refused, so nothing matches.
  await expect(app.screen.getByText('共 0 条记录')).toBeVisible()
  const unfiltered = { carId: '31', formType: '0', pageNum: '1', pageNo: '1', pageSize: '10' }
  expect((await app.lastCall(FORMS)).query).toMatchObject({ ...unfiltered, status: '0', 'storeIds[2]': '1' })
  await button(app, '重置').click()
  await expect(app.screen.getByText('共 13 条记录')).toBeVisible()
  // An exact match: after the reset neither the status nor a store may be left in the query.
  expect((await app.lastCall(FORMS)).query).toEqual(unfiltered)
})
