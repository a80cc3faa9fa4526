/*
 * Drives the settlement pages from the driver's side and, in the first journey, from a reviewer's
 * on a second phone. The app's screens do the work, while `office` reads and writes the rows
 * behind them, so the tests can prepare data and compare what was sent with what is shown. Money
 * moves one way: approved claims raise a settable amount, an application reserves part of it, and
 * approval takes it off. The other journeys disturb this with negative or excessive amounts,
 * refused requests and answers that come late.
 */
import { filedBy, FormStatus } from '../sandbox/forms/family.ts'
import { dayAt } from '../sandbox/core/time.ts'
import { formRoute } from '../src/domain/form/kinds.ts'
import { commission, expense, reimbursement } from './reviewedForms/claims.ts'
import { newFormRoute } from './reviewedForms/reviewedForm.ts'
import { addPhotos, choose, decide, field, input, photosOf, tick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, buttonWith, cards, retryFailedPage, scrollToEnd, tab, tap } from './support/screen.ts'

const WALLET = '/pages/mine/purse'
const LIST = '/pages/form/settle/list'
const REGISTRATION = '/pages/form/settlement/index'

test('approved claims raise the wallet, and an approved application lowers it', async ({
  app,
  secondApp: reviewer,
  office,
}) => {
  test.slow()
  // A locator is looked up anew at each use, so this reads the wallet as it stands after every
  // `open`.
  const settable = (kind: string) => buttonWith(app, kind).getByRole('strong')
  await app.signIn('driver')
  await reviewer.signIn('reviewer')

  for (const claim of [commission, reimbursement, expense]) {
    await app.open(newFormRoute(claim))
    await claim.fill(app)
    await button(app, '提交').click()
    await app.expectRoute('/pages/form/success')
    await reviewer.open('/pages/form/record/check')
    await cards(reviewer).first().click()
    await reviewer.expectRoute(formRoute(claim.kind, 'detail'))
    await decide(reviewer, '通过')
    // The decision reaches the office after the tap. Without this wait the next claim, or the
    // wallet, could open before the approval counts. The claim just filed is the last row.
    await expect.poll(async () => (await office.rows(claim.collection)).at(-1)?.status).toBe(2)
  }
  await app.open(WALLET)
  await expect(settable('个人提成')).toHaveText(`${7500 + 2500}`)
  await expect(settable('个人报销')).toHaveText(`${5280 + 1700}`)
  await expect(settable('日常报销')).toHaveText(`${2140 + 1500}`)

  await tap(app, '个人提成')
  await expect(app.screen.getByText('可结算金额：10000 JPY')).toBeVisible()
  await choose(app, '结算对象', '佐藤 美咲')
  await button(app, '提交').click()
  // The form proposes the whole commission balance, 7500 + 2500, and sends it as a number.
  expect((await app.lastCall('POST /form/settlement/create')).body).toMatchObject({ totalMoney: 10_000 })
  await app.expectRoute('/pages/form/success')

  await reviewer.open(LIST)
  const card = cards(reviewer).first()
  await expect(card).toContainText('待结算')
  // The payee appears only once the application is approved.
  await expect(card).not.toContainText('收款人')
  await card.click()
  await decide(reviewer, '通过')
  await expect(reviewer.screen.getByText('收款人：鈴木 一郎')).toBeVisible()
  await reviewer.page.goBack()
  await expect(card).toContainText(/已通过.*-10000 JPY.*收款人：鈴木 一郎.*\+10000 JPY/)
  // The server works the balances out on approval, and the list has not been read since.
  await expect(card).toContainText('原有金额-结算金额-10000 JPY现有金额-')
  // One call in all: the card changed to approved without the list being read again.
  expect(reviewer.calls('GET /form/settlement/page')).toHaveLength(1)

  // Changing the tab reads the list afresh, which replaces the dashes with balances: 10000 - 10000
  // = 0.
  await tab(reviewer, '提成结算').click()
  await expect(card).toContainText('原有金额10000 JPY结算金额-10000 JPY现有金额0 JPY')
  await app.open(WALLET)
  await expect(settable('个人提成')).toHaveText('0')
})

test('an application waits for the balance, and refuses a negative amount', async ({ app }) => {
  await app.openAs('driver', WALLET)
  await expect(buttonWith(app, '现金收款')).toContainText('48600')
  // The launch reads the rights too. It must be over, or it would meet the refusal meant for the
  // form.
  await app.finishLaunch()
  const mend = await app.fail('GET /system/auth/get-permission-info', { status: 403 })
  await tap(app, '现金收款')
  await expect(button(app, '重试')).toBeVisible()
  await mend()
  await button(app, '重试').click()
  await expect(input(app, '金额')).toHaveValue('48600')
  await choose(app, '结算对象', '佐藤 美咲')
  await input(app, '金额').fill('-500')
  await button(app, '提交').click()
  await app.expectToast('结算金额不能为0')
  // The form refuses the amount itself, before any request leaves.
  expect(app.calls('POST /form/settlement/*')).toEqual([])
})

test('what has been applied for is not proposed or paid a second time', async ({ app, office }) => {
  // The exact match matters in the first round: it proves that no applied amount follows the
  // balance.
  const settable = (text: string) => expect(app.screen.getByText(text, { exact: true })).toBeVisible()
  const amount = input(app, '金额')
  await app.signIn('driver')
  // Each round first asks for one too many, 48601 and then 30001, and then for an allowed sum.
  // After 18600 the rest is 48600 - 18600 = 30000, and the second round uses that up.
  for (const [rest, applied, asked] of [
    ['48600', '', '18600'],
    ['30000', ' · 已申请 18600 JPY', '30000'],
  ] as const) {
    await app.open('/pages/form/settle/save?type=1')
    await settable(`可结算金额：${rest} JPY${applied}`)
    await expect(amount).toHaveValue(rest)
    await choose(app, '结算对象', '佐藤 美咲')
    await amount.fill(`${Number(rest) + 1}`)
    await button(app, '提交').click()
    await app.expectToast('结算金额不能大于可结算金额')
    await amount.fill(asked)
    await button(app, '提交').click()
    await app.expectRoute('/pages/form/success')
  }
  await app.open('/pages/form/settle/save?type=1')
  await settable('已申请 48600 JPY')

  // The earlier of the two applications, for 18600. Opened again, it does not count against
  // itself: 48600 - 30000 leaves 18600.
  const [first] = (await office.rows('settlement')).slice(-2)
  await app.open(`/pages/form/settle/save?id=${first?.id}`)
  await settable('可结算金额：18600 JPY · 已申请 30000 JPY')
  await expect(amount).toHaveValue('18600')

  // Unknown is not none.
  await app.fail('GET /form/settlement/page', { status: 403 })
  await app.open('/pages/form/settle/save?type=1')
  await settable('可结算金额：48600 JPY · 无法确认已申请的金额')
  // The balance is still shown, but no amount is proposed while part of it may already be applied
  // for.
  await expect(amount).toHaveValue('')
})

test('the list asks again for a failed page, and drops a page of the tab before', async ({ app, office }) => {
  const row = { ...filedBy('driver', dayAt(0)), type: 1, totalMoney: 100 }
  await office.insert('settlement', Array<object>(20).fill(row))
  await app.openAs('driver', LIST)
  await expect(cards(app)).toHaveCount(10)
  // Only one request is cut off, so the retry gets through and the list grows from 10 to 20.
  await app.fail('GET /form/settlement/page', 'abort', { times: 1 })
  await scrollToEnd(app)
  await retryFailedPage(app)
  await expect(cards(app)).toHaveCount(20)

  const thirdPage = await app.hold('GET /form/settlement/page', { times: 1 })
  await scrollToEnd(app)
  // The request must be under way before the tab changes, or there would be no late answer to
  // drop.
  await thirdPage.arrived
  await tab(app, '日常报销').click()
  await expect(cards(app)).toHaveText([/日常报销结算未知/])
  // Listen before releasing, or the answer could pass unseen.
  const late = app.page.waitForResponse(/pageNo=2/)
  thirdPage.release()
  await late
  await expect(cards(app)).toHaveCount(1)
})

test('a registration sums the ticked cash and claims, and always creates', async ({ app, office }) => {
  // `fields` comes last, so a source row can override what stands above it.
  const approved = (id: number, fields: object) => ({
    ...filedBy('driver', dayAt(0), FormStatus.approved),
    id,
    orderId: `A${id}`,
    ...fields,
  })
  const paid = (...amounts: [payType: number, amount: number][]) => ({
    payDetails: amounts.map(([payType, amount]) => ({ payType, amount })),
  })
  // Only payments of `payType` 1 count as cash: 3000 + (400 + 50) + 9000 = 12450, and 92 adds
  // nothing. The claims give 2000 + 80 + (1000 + 500) = 3580; the text '500' counts as a number,
  // and `sumMoney` is ignored.
  const sources = {
    'order-pick-up': [approved(91, paid([1, 3000], [2, 2000])), approved(92, paid([2, 700]))],
    'order-return': [approved(93, paid([1, 400], [1, 50])), approved(94, paid([1, 9000]))],
    'order-commission': [approved(95, { commissionMoney: 2000 })],
    'day-expense': [approved(96, { expenseTotalMoney: 80 })],
    'order-reimbursement': [approved(97, { oilMoney: 1000, parkingMoney: '500', sumMoney: 1 })],
  }
  for (const [collection, rows] of Object.entries(sources)) {
    // Rows already there would enter the sums.
    for (const { id } of await office.rows(collection)) await office.remove(collection, id)
    await office.insert(collection, rows)
  }
  await office.patch('settlement', 5, { paymentVoucher: 'a.jpg, b.jpg', receiptVoucher: null })
  const [cash, claims] = [input(app, '结算总金额'), input(app, '获得总金额')]

  // The commissions fail once, so the claims first come to 80 + 1500 = 1580, and the retry adds
  // 2000.
  await app.fail('GET /form/order-commission/page', { status: 403 }, { times: 1 })
  const pickUps = await app.hold('GET /form/order-pick-up/page', { times: 1 })
  await app.openAs('driver', `${REGISTRATION}?settlement_id=5`)
  // With the pick-ups still held, pressing the button must only say that the page is loading.
  await pickUps.arrived
  await button(app, '修改').click()
  await app.expectToast('加载中')
  pickUps.release()
  await expect(cash).toHaveValue('12450')
  await expect(claims).toHaveValue('1580')
  await button(field(app, '个人提成'), '重试').click()
  await expect(claims).toHaveValue('3580')

  await button(field(app, '还车登记'), '展开').click()
  // Everything starts ticked, so this unticks: 12450 - 9000 = 3450. The expense below takes 80
  // from 3580.
  await tick(app, 'A94')
  await button(field(app, '日常报销'), '展开').click()
  await tick(app, '报销金额：80')
  await expect(cash).toHaveValue('3450')
  await expect(claims).toHaveValue('3500')
  await expect(photosOf(app, '付款凭证')).toHaveCount(2)
  await addPhotos(app, '收款凭证')
  await button(app, '修改').click()

  // The call is a create although the page was opened on settlement 5. 93 appears once for each of
  // its two cash payments, 92 is left out for having none, and the comma-separated vouchers go out
  // as a list.
  expect((await app.lastCall('POST /form/settlement/create')).body).toMatchObject({
    id: 5,
    pickUpIds: [91],
    returnIds: [93, 93],
    commissionIds: [95],
    expenseIds: [],
    reimbursementIds: [97],
    totalMoney: 3450,
    getMoney: 3500,
    paymentVoucher: ['a.jpg', 'b.jpg'],
    receiptVoucher: [expect.stringContaining('images/up/')],
  })
  await app.expectRoute('/pages/mine/index')
})
