/*
 * Layout tests that look for texts which do not fit, in each language on a small phone and on the
 * main screens with enlarged text. The table of visits says which path to open, as which account
 * and with which queries; the inspector and the clipping check then return lists of findings,
 * which should be empty. The last test turns to the check itself and feeds it broken elements.
 */
import { LANGUAGES } from '../scripts/texts/catalogues.ts'
import { findClipping, translate, wordingOf } from './routes/clipping.ts'
import { addressOf } from './routes/hostile.ts'
import { Inspector } from './routes/inspector.ts'
import { visits } from './routes/table.ts'
import { chats } from './support/chat.ts'
import { openChat, pretendIphone } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'
import { enlargeText } from './support/textSize.ts'

/**
 * Languages whose `lang` attribute differs from the app's own code; the others use the code as it
 * is.
 */
const HTML_LANGUAGES: Record<string, string> = { zh: 'zh-Hans', 'zh-TW': 'zh-Hant' }

for (const language of LANGUAGES) {
  test(`every page fits a small phone in ${language}`, async ({ app, office, page }) => {
    // One test walks through the whole table of visits, so it gets five minutes.
    test.setTimeout(300_000)
    const wording = wordingOf(language)
    const inspector = new Inspector(app, office.origin)
    const findMisfits = async () => [
      ...(await inspector.findProblems()),
      ...(await findClipping(page, wording)),
    ]
    await app.seedStorage({ b_app_locale: language })
    // The set names each account once, so its pages are visited under a single sign-in. Null comes
    // first and stands for the pages opened without an account.
    for (const account of new Set([null, ...visits.map((visit) => visit.account)])) {
      const own = visits.filter((visit) => visit.account === account)
      await (account ? app.openAs(account, '/pages/index') : app.open())
      await expect(page.locator('html')).toHaveAttribute('lang', HTML_LANGUAGES[language] ?? language)
      for (const address of own.flatMap(({ path, queries }) =>
        queries.map((query) => addressOf(path, query)),
      )) {
        await inspector.launch(address)
        // A soft expectation lets the walk go on after a misfit, so one run reports them for all
        // pages, labelled by address.
        expect.soft(await findMisfits(), address).toEqual([])
      }
    }

    // The live map is reached by way of a chat instead of an address from the table.
    await pretendIphone(app)
    await openChat(app, 'admin', chats.adminAndManager)
    await button(app, translate('更多', language)).click()
    await button(app, '共享位置').click()
    await app.expectRoute('/pages/message/shareLocationGoogle')
    expect.soft(await findMisfits(), 'the live map').toEqual([])
  })
}

/** What a driver and the office see most of the day. */
const MAIN_SCREENS = [
  ...['order/index', 'order/orderDetail', 'form/get_car/save', 'form/return_car/save', 'form/get_car/detail'],
  ...['message/index', 'message/chat', 'mine/car/manage', 'mine/index', 'erp/index', 'erp/stock/bill-detail'],
].map((name) => `/pages/${name}`)

for (const language of ['zh', 'en', 'ja'] as const) {
  test(`the main screens fit a system text size of 130 % in ${language}`, async ({ app, office, page }) => {
    await enlargeText(page, 130)
    await app.seedStorage({ b_app_locale: language })
    const inspector = new Inspector(app, office.origin)
    for (const { path, account, queries } of visits.filter((visit) => MAIN_SCREENS.includes(visit.path))) {
      // Just the first set of queries is opened here, and a page that needs no account is opened
      // as admin.
      await app.openAs(account ?? 'admin', addressOf(path, queries[0] ?? {}))
      // The findings are dropped: in this test only clipping counts.
      await inspector.findProblems()
      expect.soft(await findClipping(page, wordingOf(language)), path).toEqual([])
    }
  })
}

test('the check notices each way in which a text does not fit', async ({ app, page }) => {
  await app.openAs('driver', '/pages/mine/about/index')
  const narrow = 'width: 20px; white-space: nowrap'
  const shortened = `${narrow}; overflow: hidden; text-overflow: ellipsis`
  // The function runs in the browser and cannot see the test's variables, so the markup is handed
  // over as an argument.
  await app.screen.getByRole('main').evaluate(
    (main, html) => main.insertAdjacentHTML('afterbegin', html),
    `<div>
      <p style="${narrow}; overflow: hidden">too wide</p>
      <p style="height: 8px; overflow: hidden">too tall</p>
      <p style="${shortened}">Plate No.</p>
      <p style="${shortened}">a long name</p>
      <p style="${narrow}; overflow: auto">scrolls by itself</p>
      <button style="${narrow}">out of its button</button>
      <p style="${narrow}; margin-left: 340px">too far right</p>
      <p style="width: 20px; overflow-wrap: anywhere">Submit</p>
      <input style="${narrow}" placeholder="a long hint">
    </div>`,
  )
  // Nine elements give seven findings. The one that scrolls is accepted, and of the two with an
  // ellipsis only "Plate No." is reported: their style is the same, so the text decides.
  expect(await findClipping(page, wordingOf('en'))).toEqual([
    'cut off: too wide',
    'cut off: too tall',
    'shortened: Plate No.',
    'spilling: out of its button',
    'off the screen: too far right',
    'split word: Submit',
    'placeholder cut off: a long hint',
  ])
})
