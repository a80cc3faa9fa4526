/*
 * Opens every route in the visits table and expects the inspector to find nothing wrong, first
 * with a working server and hostile queries, then under each server fault. Further tests cover a
 * user without rights and a cold start under faults, and the last one plants faults to prove that
 * the inspector sees them. `findProblems` empties the inspector's record, so each call judges only
 * what happened since the one before.
 */
import { rightsOf } from '../sandbox/core/roles.ts'
import { addressOf, hostileQueries, INJECTED, SCRIPT } from './routes/hostile.ts'
import { Inspector } from './routes/inspector.ts'
import { inBatches, openToAll, visits, type Query, type Visit } from './routes/table.ts'
import type { App } from './support/app.ts'
import { watchDrawnPages } from './support/drawnPages.ts'
import { expect, test } from './support/index.ts'
import { LOGIN, MINE, ORDER_LIST } from './support/pages.ts'
import type { Fault } from './support/wire.ts'

/**
 * The keys only label failures. `Object.entries` puts integer-like keys first, so the runs go 403,
 * 500, unreachable, null data, null fields.
 */
const faults: Record<string, Fault> = {
  unreachable: 'abort',
  '500': { status: 500 },
  '403': { status: 403 },
  'null data': { body: { code: 0, data: null } },
  'null fields': 'null-fields',
}

/** Starts on a page that asks for nothing. */
async function start(app: App, inspector: Inspector, account: Visit['account']) {
  await (account ? app.signIn(account) : app.seedStorage({}))
  await app.open(account ? '/pages/index' : '')
  await app.finishLaunch()
  // A plain `expect` ends the test here, since a fault at the start would otherwise be blamed on
  // the first route.
  expect(await inspector.findProblems()).toEqual([])
}

/**
 * The token and the rights in one string to compare; an absent one counts as empty.
 */
const sessionOf = (app: App) =>
  app.page.evaluate(() => [localStorage['App-Token'], localStorage.ustore_permissions].join())

async function tryRoute(app: App, inspector: Inspector, { path, account, queries, leadsTo = path }: Visit) {
  async function inspect(server: string, query: Query) {
    const address = addressOf(path, query)
    // Soft checks let the remaining queries run after a failure, so one run reports them all.
    expect.soft(await inspector.launch(address), `${address} is drawn`).toBe(leadsTo)
    expect.soft(await inspector.findProblems(), `${address}, server: ${server}`).toEqual([])
  }

  const callsBefore = app.calls().length
  for (const query of queries) {
    await inspect('healthy', query)
    expect.soft(await app.screen.innerText(), 'the table gives a query that loads').not.toContain('加载失败')
  }
  // A query with one parameter yields six hostile ones, a query with two yields eight, and an
  // empty one yields a single query of common names.
  for (const query of queries.flatMap(hostileQueries)) await inspect('healthy', query)
  // A route that has called nothing so far has nothing a failing server could spoil.
  if (app.calls().length === callsBefore) return

  const session = await sessionOf(app)
  for (const [server, fault] of Object.entries(faults)) {
    await app.fail('*', fault)
    for (const query of queries) await inspect(server, query)
    // Has to precede the restart below, because `start` accepts no problems and would fail under
    // the fault.
    await app.page.unrouteAll({ behavior: 'ignoreErrors' })
    // A page that asks for the user's rights may have lost them to the fault.
    if (session !== (await sessionOf(app))) await start(app, inspector, account)
  }
}

// A fresh browser context costs as much as some twenty openings, so routes share one.
for (const { account, routes } of inBatches(visits)) {
  const names = routes.map(({ path }) => path.replace('/pages/', '')).join(', ')
  test(`a failing server and a hostile query break none of: ${names}`, async ({ app, office }) => {
    test.slow()
    const inspector = new Inspector(app, office.origin)
    await start(app, inspector, account)
    for (const route of routes) await test.step(route.path, () => tryRoute(app, inspector, route))
  })
}

test('a user without rights gets the pages open to all and is turned away from the rest', async ({
  app,
  office,
  page,
}) => {
  test.slow()
  // Comes before the sign-in, so that the session begins without rights.
  await office.setRights('viewer', rightsOf.nobody)
  // Must watch from before the first opening, or a page drawn during the start would go unnoticed.
  const drawn = await watchDrawnPages(page)
  const inspector = new Inspector(app, office.origin)
  await start(app, inspector, 'viewer')
  for (const { path, queries } of visits.filter(({ path }) => path !== LOGIN)) {
    const isOpen = openToAll.includes(path)
    for (const address of queries.map((query) => addressOf(path, query))) {
      expect.soft(await inspector.launch(address), `${address} ends on`).toBe(isOpen ? path : MINE)
      expect.soft(await app.toasts.readAll(), address).toEqual(isOpen ? [] : ['暂无页面访问权限'])
      if (isOpen) expect.soft(await inspector.findProblems(), address).toEqual([])
    }
  }
  // Equality works both ways: every open page was drawn at some point, and no closed one was.
  expect([...drawn].sort(), 'no other page is drawn even for a frame').toEqual(openToAll.toSorted())
})

test('a failing server does not break a cold start', async ({ app, office, page }) => {
  test.slow()
  const inspector = new Inspector(app, office.origin)
  for (const [server, fault] of Object.entries(faults)) {
    // Set before the app opens, so that the launch itself meets the fault.
    await app.fail('*', fault)
    for (const address of ['', ORDER_LIST]) {
      await app.openAs('driver', address)
      expect.soft(await inspector.findProblems(), `at "${address}", server: ${server}`).toEqual([])
    }
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  }
})

test('the inspector notices each kind of fault', async ({ app, office, page }) => {
  const draw = (html: string) =>
    `document.body.insertAdjacentHTML('beforeend', \`<p id="planted">${html}</p>\`)`
  // The `catch` keeps a failed request from also counting as an uncaught error, and `void` keeps
  // `evaluate` from waiting for it.
  const ask = (url: string) => `void fetch('${url}').catch(() => {})`
  // Each script must cause exactly one problem. The four strays differ in kind: a path that climbs
  // with "..", a planted parameter, a foreign origin, and a path on the app's own origin that is
  // none of its files.
  const planted = [
    ['void Promise.reject(new Error("lost"))', /^uncaught: Error: lost/],
    [SCRIPT, /^uncaught: a script/],
    [draw('<i data-loading></i>'), /^still loading/],
    [draw(`<b ${INJECTED}></b>`), /^markup/],
    [draw('NaN 天'), /^on screen: NaN/],
    [draw('<input value="undefined">'), /^on screen: undefined/],
    [draw('<img alt="照片 null">'), /^on screen: 照片 null/],
    [ask(`${office.origin}/admin-api/car/order/by/../`), /^stray/],
    [ask(`${office.origin}/admin-api/car/order/get?id=1&${INJECTED}=1`), /^stray/],
    [ask('http://elsewhere.example/admin-api/car/order/get'), /^stray/],
    [ask('/elsewhere'), /^stray/],
  ] as const

  const inspector = new Inspector(app, office.origin)
  await start(app, inspector, 'driver')
  for (const [plant, problem] of planted) {
    await page.evaluate(plant)
    // Zero patience, as the planted loading mark would never go away by itself.
    expect(await inspector.findProblems(0), plant).toEqual([expect.stringMatching(problem)])
    // Only the drawn plants leave an element; if it stayed, the next look would report it again.
    await page.evaluate(() => document.querySelector('#planted')?.remove())
  }
})
