/*
 * Takes the car care forms (condition, inspection, repair and accident repair) through filing,
 * viewing and editing. The tests act on the page, then compare the last request body with what was
 * entered, and use `office` to read or alter stored records behind the page's back. That is how
 * they bring in states such as a set status, a null photo field or photos held as text. Steps
 * within a test build on each other: the condition record edited in one step is the one created in
 * the step before.
 */
import type { App } from './support/app.ts'
import { chooseDocument } from './support/documents.ts'
import { addPhotos, answer, choose, field, input, photosOf, pick, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import {
  answerDialog,
  button,
  buttonWith,
  cards,
  coveredCards,
  dialog,
  row,
  tab,
  tap,
} from './support/screen.ts'

const CONDITION_PAGE = '/pages/form/condition/save'
const TYRE_WARNING = '请将外借车更换下来的轮胎'

/**
 * The outcome text tells the two kinds of save apart, so a record that was created when it should
 * have been updated fails here.
 */
async function submit(app: App, outcome: '填写成功' | '修改成功') {
  await button(app, '提交').click()
  await expect(app.screen.getByText(outcome)).toBeVisible()
}

test('a condition record is created, viewed and edited without losing a field', async ({ app, office }) => {
  test.slow()
  const car = (await office.rows<{ id: number; carNumber: string }>('cars')).find(({ id }) => id === 12)
  const [store] = await office.rows<{ storeName: string }>('stores')
  const carPage = `${CONDITION_PAGE}?car_id=12&car_number=${car?.carNumber}`
  const photo = [expect.stringContaining('images/condition/')]
  // Expected in both the create and the update body, so a field that is lost between saving and
  // editing shows up in the second. 符合 gives 1, 不符合 gives 0 and a question left alone gives null,
  // while photo fields left alone give empty lists. Score and year are numbers, but mileage and
  // seats stay text as typed.
  const fields = {
    carNumber: car?.carNumber,
    keyLocal: store?.storeName,
    carTyre: 1,
    carTyreSize: '205/60R16',
    cert: expect.stringMatching(/images\/condition\/.*condition-cert.*\.PDF$/),
    carScore: 4,
    carYear: 2021,
    carKilometrage: '18400',
    passengerQuantity: '7',
    carPhoto: [],
    carInteriorPhoto: [],
    carNameplatePhoto: photo,
    carMultilingualNavigation: null,
    carBluetooth: 1,
    carWd: null,
    carReverseImage: null,
    carHybrid: null,
    carSpareTire: 0,
    keyPhoto: photo,
    remark: null,
  }

  await test.step('without a car it asks for one, and for no record', async () => {
    await app.openAs('driver', CONDITION_PAGE)
    await picker(app, '车辆选择').click()
    // The address names no car here, so there is nothing yet to look a record up by.
    expect(app.calls('/car/condition/*')).toEqual([])
    await dialog(app).getByRole('searchbox').fill(`${car?.carNumber}`)
    await app.screen.getByRole('option').click()
  })

  await test.step('a car without a record opens the form', async () => {
    await pick(app, '所属门店', `${store?.storeName}`)
    await choose(app, '轮胎类型', '雪地胎')
    await expect(app.screen.getByText(TYRE_WARNING)).toBeVisible()
    await input(app, '轮胎尺寸').fill('205/60R16')
    // The text file is turned away and the upper-case PDF ending is accepted, so the check must
    // not depend on the case of the ending.
    await chooseDocument(app, () => tap(app, '选择车检证文件'), 'shaken.txt')
    await app.expectToast('请上传 PDF 文件')
    await chooseDocument(app, () => tap(app, '选择车检证文件'), 'shaken.PDF')
    await expect(buttonWith(app, 'condition-cert')).toBeVisible()
    await button(app, '4 分').click()
    await choose(app, '年代', '2021')
    await answerDialog(app, '确认')
    await input(app, '公里数').fill('18400')
    await input(app, '座位数').fill('7')
    await addPhotos(app, '车辆铭牌照片')
    await addPhotos(app, '备用钥匙')
    await button(field(app, '车辆蓝牙'), '符合').click()
    await button(field(app, '是否有备胎'), '不符合').click()
    // Opening the page again before submitting shows that the input was kept. The car was picked
    // by hand before and now comes from the address, and both must lead to the same draft.
    await app.open(carPage)
    await expect(input(app, '座位数')).toHaveValue('7')
    await submit(app, '填写成功')
    // toEqual also fails on a field with a value that is not listed. The car's id is still text
    // here, while the update further down sends it as the number 12.
    expect((await app.lastCall('POST /car/condition/create')).body).toEqual({
      ...fields,
      id: null,
      carId: '12',
    })
    // A draft that outlived the save would be laid over the stored record at the next opening.
    expect(await app.stored('condition-12')).toBeUndefined()
  })

  await test.step('it opens for viewing, and an edit sends all of it back', async () => {
    const stored = (await office.rows('condition')).at(-1)
    // A list with one photo turns into that photo's bare address. The page has to read it in this
    // form too, and the update must still send a list.
    const asText = {
      carNameplatePhoto: String(stored?.carNameplatePhoto),
      keyPhoto: String(stored?.keyPhoto),
    }
    // The test enters neither the status nor serverOnly in the form, yet both have to come back in
    // the update.
    await office.patch('condition', Number(stored?.id), { ...asText, status: 3, serverOnly: 'kept' })
    await app.open(carPage)
    await expect(row(app, '车辆评分')).toHaveText('4分')
    await expect(row(app, '年代')).toHaveText('2021年')
    // The wait for the download starts before the tap, since an event that fires earlier than its
    // listener would be missed.
    const [opened] = await Promise.all([app.page.waitForEvent('download'), tap(app, 'condition-cert')])
    expect(opened.suggestedFilename()).toMatch(/\.pdf$/i)
    await button(app, '修改').dblclick()
    await input(app, '备注').fill('冬タイヤ')
    // The warning appeared when snow tyres were chosen. Opening a record that already has them
    // must not bring it up again.
    await expect(app.screen.getByText(TYRE_WARNING)).toBeHidden()
    await submit(app, '修改成功')
    expect((await app.lastCall('PUT /car/condition/update')).body).toMatchObject({
      ...fields,
      id: stored?.id,
      carId: 12,
      status: 3,
      serverOnly: 'kept',
      remark: '冬タイヤ',
    })
  })
})

test('a condition that cannot be read is not filed anew, and a failed upload keeps the certificate', async ({
  app,
  office,
}) => {
  await office.patch('condition', 1, { cert: `${office.origin}/old.pdf`, keyPhoto: null })
  await app.signIn('admin')
  // A failed lookup must not count as "no record": the form would then open empty, and submitting
  // it would create a second record for the car. So there is a retry button and no submit button
  // until the lookup works.
  const mend = await app.fail('GET /car/condition/page', { status: 403 })
  await app.open(`${CONDITION_PAGE}?car_id=1`)
  await expect(button(app, '重试')).toBeVisible()
  await expect(button(app, '提交')).toBeHidden()
  await mend()

  await app.open('/pages/form/condition/detail?car_id=1')
  await expect(row(app, '公里数')).toHaveText('18400 KM')
  await expect(app.screen.getByText('是否有备胎')).toBeHidden()
  await button(app, '提交').click()
  await button(app, '修改').click()
  // The refusal arrives as a code in the body, and its msg is the text that the toast has to show.
  await app.fail('/infra/file/*', { body: { code: 400, msg: '存储已满' } })
  await chooseDocument(app, () => tap(app, '重新选择文件'), 'new.pdf')
  await app.expectToast('存储已满')
  await submit(app, '修改成功')
  // The replacement never arrived, so the old address stays in cert. The photo field that was
  // stored as null goes out as an empty list.
  expect((await app.lastCall('PUT /car/condition/update')).body).toMatchObject({
    cert: `${office.origin}/old.pdf`,
    keyPhoto: [],
  })
})

test('an inspection is filed and edited in its status, and reading it leaves the list alone', async ({
  app,
  office,
}) => {
  await app.openAs('admin', '/pages/form/inspection/save?car_id=3&car_number=A')
  await button(field(app, '电瓶'), '不符合').click()
  await answer(app, '需要后续人工处理', 'YES')
  await input(app, '请输入处理内容').fill('バッテリー交換')
  await answer(app, '是否暂停接单', 'NO')
  await submit(app, '填写成功')
  const { body } = await app.lastCall('POST /form/inspection/create')
  // Null keeps an item that nobody looked at, such as engineOil, apart from the 0 of one that was
  // found wanting.
  expect(body).toMatchObject({
    carId: '3',
    engineOil: null,
    battery: 0,
    needArtificial: 1,
    needPause: 0,
    local: null,
  })

  // The last row is the record just filed. Status 2 puts it under the approved tab, and the edit
  // at the end must send the same status back.
  const filed = await office.patch('inspection', Number((await office.rows('inspection')).at(-1)?.id), {
    status: 2,
  })
  await app.open('/pages/form/record/index?form_type=5')
  await tab(app, '审核通过').click()
  await expect(cards(app)).toHaveCount(3)
  await cards(app, String(filed.carNumber)).click()
  await expect(row(app, '人工处理部位')).toHaveText('バッテリー交換')
  // The same three cards must still lie beneath the opened record.
  await expect(coveredCards(app)).toHaveCount(3)

  await button(app, '修改').click()
  await answer(app, '需要后续人工处理', 'NO')
  await submit(app, '修改成功')
  // Switching the follow-up work to NO gives needArtificial 0, but the text written for it is
  // kept.
  expect((await app.lastCall('PUT /form/inspection/update')).body).toMatchObject({
    status: 2,
    needArtificial: 0,
    labourInspection: 'バッテリー交換',
  })
})

test('the photos taken before an accident repair wait weeks for those taken after it', async ({
  app,
  page,
}) => {
  const repair = '/pages/form/acc_maintenance/save?car_id=12&car_number=品川'
  await app.openAs('driver', repair)
  await addPhotos(app, '修理前照片')
  // The second photo's upload is held until the app has been killed, so it never finishes. Both
  // the finished and the interrupted photo must be there later, which makes two.
  const upload = await app.hold('POST /infra/file/post-policy')
  await app.choosePhotos(button(field(app, '修理前照片'), '从相册选择'))
  await upload.arrived
  await app.kill()
  upload.release()

  // The draft has to last at least 29 days; 24 * 3_600_000 milliseconds make one day.
  await page.clock.setSystemTime(Date.now() + 29 * 24 * 3_600_000)
  await app.open(repair)
  await expect(photosOf(app, '修理前照片')).toHaveCount(2)
})

test('a repair offers a car only when it has none, and keeps photos that arrive as text', async ({
  app,
  office,
}) => {
  await app.openAs('driver', '/pages/form/maintenance/save')
  await expect(picker(app, '车辆选择')).toBeEnabled()

  const photos = [0, 1].map((variant) => `${office.origin}/receipt-${variant}.jpg`)
  // One string with a comma and a blank between the addresses must show as two photos. The update
  // sends them as a list of two, without the blank.
  await office.patch('maintenance', 3, { repairPhoto: photos.join(', ') })
  await app.open('/pages/form/maintenance/save?maintenance_id=3')
  await expect(photosOf(app, '修理バウチャー')).toHaveCount(2)
  await expect(picker(app, '车辆选择')).toBeDisabled()
  await button(app, '修改').click()
  expect((await app.lastCall('PUT /form/maintenance/update')).body).toMatchObject({ repairPhoto: photos })
})
