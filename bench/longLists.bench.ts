/*
 * Times screens whose lists are as long as a large firm would have them: reminders, group members,
 * cached files, bill rows, suppliers and photos. Each test seeds its data first, then mostly
 * repeats a fresh opening seven times and times only the tap or key under slowed. The photo test
 * counts requests instead of time.
 */
import { composerField, openChat } from '../e2e/support/chatSteps.ts'
import { CONVERSATION_LIST } from '../e2e/support/conversations.ts'
import { editorReady } from '../e2e/support/erp.ts'
import { test } from '../e2e/support/index.ts'
import { addCachedFiles, addReminders, addStaff, numbers } from '../e2e/support/largeFirm.ts'
import { button, buttonWith, tab } from '../e2e/support/screen.ts'
import { repeat, report, reportTimes } from './support/results.ts'
import { pause, slowed, timeKey, timeTap } from './support/stopwatch.ts'

const CACHE = '/pages/mine/cache/index'
/** The sheet waits this long for the first letters of a name. */
const MENTION_PAUSE_MS = 140

test.use({ build: 'full' })

test('reminders', async ({ app, office, page }) => {
  await addReminders(office, 'manager', 500)
  await app.signIn('manager')
  const times = await repeat(7, async () => {
    await app.open(CONVERSATION_LIST)
    await app.finishLaunch()
    return slowed(page, () => timeTap(buttonWith(app, '紧急订单'), '[data-top] [role=article]'))
  })
  reportTimes('Opening 500 reminders', times, 400)
})

test('large group', async ({ app, office, page }) => {
  // The manager and 499 added staff make the 500 members named in the title.
  const [chatId = 0] = await office.chat.seedGroups(['manager', ...(await addStaff(office, 499))])
  await openChat(app, 'manager', chatId)
  const times = await repeat(7, async () => {
    // Clears the last "@", so that each run opens the member sheet anew.
    await composerField(app).fill('')
    await pause(page, 300)
    return slowed(page, () => timeKey(page, '@', '[role=dialog] [role=checkbox]'))
  })
  // The fixed wait is no work of the app, so it is taken off before the budget applies: a key
  // measured at 260 ms counts as 120.
  const afterPause = times.map((time) => time - MENTION_PAUSE_MS)
  reportTimes('"@" in a group of 500, after its pause', afterPause, 150)
})

test('cached files', async ({ app, page }) => {
  await app.openAs('driver', CACHE)
  await addCachedFiles(app, 4000)
  const runs = await repeat(7, async () => {
    await app.open(CACHE)
    await app.finishLaunch()
    // The properties are evaluated in order, and must be: the button that selects all is tapped
    // only once the tab has shown its rows.
    return slowed(page, async () => ({
      opening: await timeTap(tab(app, '文件缓存'), '[data-top] .cache-row'),
      choosing: await timeTap(button(app, '全选'), '.cache-row [aria-checked=true]'),
    }))
  })
  // Splits the paired samples into one series for each report.
  const times = (name: 'opening' | 'choosing') => runs.map((run) => run[name])
  reportTimes('Opening a cache of 4,000 files', times('opening'), 400)
  reportTimes('Selecting them all', times('choosing'), 200)
})

test('large bill', async ({ app, office, page }) => {
  const items = numbers(300).map((id) => ({ id, productId: 1, warehouseId: 1, productPrice: 900, count: 1 }))
  await office.patch('erp-purchase-order', 1, { items })
  await app.signIn('manager')
  const times = await repeat(7, async () => {
    await app.open('/pages/erp/purchase/detail?id=1')
    // The detail page has to be ready first, since only the way from its edit button to the first
    // item card is timed.
    await button(app, '编辑').waitFor()
    await pause(page, 300)
    return slowed(page, () => timeTap(button(app, '编辑'), '[data-top] .vy-erp-item-card'))
  })
  reportTimes('Opening an order of 300 rows to edit', times, 500)
})

test('order picker', async ({ app, office, page }) => {
  await office.insert(
    'erpSuppliers',
    numbers(2000).map((number) => ({ name: `仕入先 ${number}` })),
  )
  await app.signIn('manager')
  const times = await repeat(7, async () => {
    await app.open('/pages/erp/purchase/in-edit')
    // The editor's own loading must be over before the tap, or it would count towards the picker.
    await editorReady(app)
    return slowed(page, () => timeTap(buttonWith(app, '采购订单').first(), '[role=dialog] article'))
  })
  reportTimes('The order picker with 2,000 suppliers', times, 150)
})

test('many photos', async ({ app, office }) => {
  // Each photo has an address of its own, so the requests can be told apart by path.
  const photo = numbers(480).map((number) => `${office.origin}/many/${number}.jpg`)
  await office.patch('order-pick-up', 1, { photo })
  await app.openAs('driver', '/pages/form/get_car/detail?id=1')
  await app.screen.locator('.image-box').nth(5).scrollIntoViewIfNeeded()
  // Waits for the first photo's request and then for the app to settle; counting earlier could
  // miss requests still to come.
  await app.lastCall('GET /many/1.jpg')
  await app.settle()
  // The set counts a photo once even if it was requested twice. The budget of 60 out of 480 fails
  // a page that fetches photos far from view.
  const value = new Set(app.calls('GET /many/*').map(({ path }) => path)).size
  report({ work: 'Fetched at the first of 480 photos', value, budget: 60, unit: 'photos' })
})
