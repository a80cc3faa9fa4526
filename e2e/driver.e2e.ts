/*
 * Follows people who have no session: applying as a driver, looking up an application's status and
 * registering an account. The tests share one helper that fills and submits the form, and a tenant
 * id is put into storage before each of them. Decisions on an application are written straight
 * into the office's data, after which the page is opened again to show them.
 */
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { LOGIN } from './support/pages.ts'
import { tap } from './support/screen.ts'

const APPLY = '/pages/driver/apply'
const STATUS = '/pages/driver/status'
const APPLICATION = 'POST /api/driver/apply'
/**
 * Plus, space and ampersand all mean something in a query string. Unencoded, the ampersand would
 * cut the number short and the plus would arrive as a space.
 */
const PHONE = '+81 90&1234'

/**
 * The defaults make a valid application, so a test overrides just the field it is about. E-mail is
 * left untouched, which lets a caller fill it beforehand.
 */
async function apply(app: App, { age = '25', phone = PHONE } = {}) {
  await app.screen.getByLabel('姓名').fill('山本 陸')
  await app.screen.getByLabel('年龄').fill(age)
  await app.screen.getByLabel('电话号码').fill(phone)
  await tap(app, '提交申请')
}

// Nobody signs in here, so nothing else would name this test's tenant.
test.beforeEach(({ app, office }) => app.seedStorage({ 'tenant-id': office.tenantId }))

test('an applicant comes back to the status, is rejected, applies again and is approved', async ({
  app,
  office,
  page,
}) => {
  const decide = async (fields: object) => {
    const rows = await office.rows('driverApplications')
    // The row count serves as the id of the newest application, which holds while ids run from 1
    // without gaps: with three rows, id 3 is patched.
    await office.patch('driverApplications', rows.length, fields)
    await app.open(APPLY)
  }
  // Installed before the first page opens, so that the page's timers run on the controlled clock
  // from the start.
  await page.clock.install()
  await app.open()
  await tap(app, '司机')
  await app.expectRoute(APPLY)
  // Stopped, so that the form is still there for a second tap.
  await page.clock.pauseAt(Date.now() + 10_000)
  await apply(app)
  await app.expectToast('申请已提交')
  // This second tap must send nothing: the list of calls below has a single entry.
  await tap(app, '提交申请')
  await page.clock.resume()
  await expect(app.screen.getByText('申请已受理')).toBeVisible()
  await expect(app.screen.getByText(PHONE)).toBeVisible()
  // The typed age goes out as a number, and the blank e-mail as null instead of an empty string.
  expect(app.calls(APPLICATION).map(({ body }) => body)).toEqual([
    { name: '山本 陸', age: 25, phone: PHONE, email: null },
  ])
  const { query, headers } = await app.lastCall('GET /api/driver/apply/status')
  // The phone number arrives whole, and the tenant is named although no authorization is sent.
  expect([query.phone, headers['tenant-id'], headers.authorization]).toEqual([
    PHONE,
    `${office.tenantId}`,
    undefined,
  ])

  // A fresh start now leads to the status instead of an empty form.
  await app.open()
  await tap(app, '司机')
  await expect(app.screen.getByText('审核流程')).toBeVisible()

  await decide({ status: '2', rejectReason: '免許証が期限切れです' })
  await expect(app.screen.getByText('免許証が期限切れです')).toBeVisible()
  await tap(app, '重新申请')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByLabel('姓名')).toHaveValue('')
  // Applying again adds a row, so the next decision falls on the new application and not on the
  // rejected one.
  await apply(app)
  await expect(app.screen.getByText('申请已受理')).toBeVisible()

  await decide({ status: '1' })
  await expect(app.screen.getByRole('heading', { name: '注册已通过' })).toBeVisible()
  await tap(app, '返回登录')
  await app.expectRoute(LOGIN)
  // Approval ends the matter, and the remembered number is dropped.
  expect(await app.stored('driver_apply_phone')).toBeUndefined()
})

test('an application that does not go through says why and keeps the form', async ({ app }) => {
  await app.open(APPLY)
  // 17 is one below the lower bound and is turned down before any request is made.
  await apply(app, { age: '17' })
  await app.expectToast('年龄请输入18~70之间')
  expect(app.calls(APPLICATION)).toEqual([])

  await apply(app, { phone: '09000002001' })
  await app.expectToast('该电话号码已提交过申请')
  for (const [fault, text] of [
    ['abort', '网络错误'],
    [{ body: { code: '200' } }, '提交失败'],
  ] as const) {
    // Each fault hits one call. The form is not filled again between attempts, so every tap also
    // relies on the fields having been kept. The second reply has the string '200' as its code and
    // must still count as a failure.
    await app.fail(APPLICATION, fault, { times: 1 })
    await tap(app, '提交申请')
    await app.expectToast(text)
  }
  await expect(app.screen.getByLabel('姓名')).toHaveValue('山本 陸')
  // A number remembered after a failed attempt would point to an application that was never
  // accepted.
  expect(await app.stored('driver_apply_phone')).toBeUndefined()

  await app.open(`${STATUS}?phone=000`)
  await expect(app.screen.getByText('未找到申请记录')).toBeVisible()
})

test('a status lookup that fails does not say that there is no application', async ({ app }) => {
  for (const fault of ['abort', { body: '<html>Wi-Fi</html>' }] as const) {
    const repair = await app.fail('GET /api/driver/apply/status', fault)
    await app.open(`${STATUS}?phone=09000002001`)
    await expect(app.screen.getByText('加载失败')).toBeVisible()
    // Lifted after each check, so the retry below starts from the second failure with the service
    // working again.
    repair()
  }
  await tap(app, '重试')
  await expect(app.screen.getByText('申请已受理')).toBeVisible()
})

test('registration checks the two passwords and ends on the login page', async ({ app, office, page }) => {
  const username = `new@${office.tenantId}`
  await app.open('/pages/register')
  await app.screen.getByLabel('请输入账号').fill(username)
  await app.screen.getByLabel('请输入密码').fill('abc')
  // The trailing space is the only difference, so the comparison must not trim.
  await app.screen.getByLabel('请输入重复密码').fill('abc ')
  await tap(app, '注册')
  await app.expectToast('两次输入的密码不一致')

  await app.screen.getByLabel('请输入重复密码').fill('abc')
  await tap(app, '注册')
  await expect(page.getByRole('dialog')).toContainText(username)
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.expectRoute(LOGIN)
  // The single entry also shows that the mismatched attempt was never sent.
  expect(app.calls('POST /system/auth/register').map(({ body }) => body)).toEqual([
    { username, password: 'abc', confirmPassword: 'abc', code: '', uuid: '' },
  ])
})

test('the e-mail address goes out as typed', async ({ app }) => {
  await app.open(APPLY)
  await app.screen.getByLabel('邮箱').fill('riku@例え.jp')
  await apply(app)
  // The domain must stay in its own script, not be turned into its ASCII form.
  expect((await app.lastCall(APPLICATION)).body.email).toBe('riku@例え.jp')
})
