/*
 * Puts every form in `forms` through the same two tests: one takes it from filing over rejection
 * and edit to approval, the other loses the first reply. What differs between the forms lies in
 * their `ReviewedForm` entries. The driver works in `app` and the reviewer in `secondApp`, while
 * `office` shows what was stored.
 */
import { formRoute } from '../src/domain/form/kinds.ts'
import { claimForms } from './reviewedForms/claims.ts'
import { incidentForms } from './reviewedForms/incidents.ts'
import { newFormRoute, type ReviewedForm } from './reviewedForms/reviewedForm.ts'
import type { App } from './support/app.ts'
import { decide, tapSubmit } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { button, pullDown } from './support/screen.ts'

const forms: ReviewedForm[] = [...claimForms, ...incidentForms]

/**
 * Files the form and returns the address of its detail page. The id is that of the last row, so
 * the success text has to be awaited first and nothing else may file into the collection
 * meanwhile.
 */
async function file(app: App, office: TestOffice, form: ReviewedForm) {
  await app.open(newFormRoute(form))
  await form.fill(app)
  await button(app, '提交').click()
  await expect(app.screen.getByText('填写成功')).toBeVisible()
  const record = (await office.rows(form.collection)).at(-1)
  return `${formRoute(form.kind, 'detail')}?id=${record?.id}`
}

for (const form of forms) {
  const { kind, collection, keepsStatus } = form

  test(`${kind}: filed, rejected, edited and approved`, async ({ app, secondApp: reviewer, office }) => {
    test.slow()
    const status = async () => (await office.rows(collection)).at(-1)?.status
    await app.signIn('driver')

    const detail = await file(app, office, form)
    // Compares the whole list, so a second request or an extra field fails as well.
    expect(app.calls(`POST /form/${collection}*`).map(({ body }) => body)).toEqual([form.created])

    await reviewer.openAs('reviewer', detail)
    for (const text of form.shown) await expect(reviewer.screen).toContainText(text)
    await decide(reviewer, '不通过', '写真が読めません')
    await expect.poll(status).toBe(3)

    await app.open(detail)
    await expect(app.screen.getByText('写真が読めません')).toBeVisible()
    await button(app, '修改').click()
    await app.expectRoute(formRoute(kind))
    await form.edit(app)
    await button(app, form.editButton ?? '修改').click()
    await expect(app.screen.getByText(keepsStatus ? '填写成功' : '修改成功')).toBeVisible()
    expect((await app.lastCall(`PUT /form/${collection}*`)).body).toMatchObject({
      ...form.edited,
      checkRemark: '写真が読めません',
      status: keepsStatus ? 3 : 4,
    })

    // A record that stays rejected cannot be decided again.
    if (keepsStatus) await reviewer.open(await file(app, office, form))
    else await pullDown(reviewer)
    await decide(reviewer, '通过')
    await expect.poll(status).toBe(2)
  })

  test(`${kind}: filed once, though the first reply is lost`, async ({ app, office }) => {
    const count = (await office.rows(collection)).length
    await app.signIn('driver')
    await app.open(newFormRoute(form))
    await form.fill(app)
    // The record is stored although the page sees a failure, so the second tap must not add
    // another: the count grows by one.
    await app.fail(`POST /form/${collection}*`, 'lose-reply', { times: 1 })
    await tapSubmit(app)
    await app.expectToast(/网络连接异常|未收到答复/)
    await tapSubmit(app)
    await expect(app.screen.getByText('填写成功')).toBeVisible()
    expect(await office.rows(collection)).toHaveLength(count + 1)
  })
}
