// @vitest-environment node
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createSandbox } from './app.ts'
import { CONTROL_ROOT } from './core/control.ts'
import type { Session } from './core/office.ts'
import { demoPassword } from './core/staff.ts'

/**
 * Replaced before each test, so that rows changed by one test don't show up in the next. The
 * helpers read it when they are called.
 */
let app: ReturnType<typeof createSandbox>

/**
 * Takes the method and the path as one text with a single space between them and returns the
 * parsed reply, so tests look at its code field and not at the HTTP status. Without a body,
 * JSON.stringify gives undefined and none is sent, which a GET needs. Without a session the token
 * reads "undefined" and the tenant is empty.
 */
async function call(route: string, session: Partial<Session> = {}, body?: object) {
  const [method, path] = route.split(' ')
  const response = await app.request(`/admin-api${path}`, {
    method,
    body: JSON.stringify(body),
    headers: {
      'content-type': 'application/json',
      authorization: `Bearer ${session.accessToken}`,
      'tenant-id': String(session.tenantId ?? ''),
    },
  })
  return response.json()
}

/**
 * Signs in as the app would, in two steps: the first reply names the tenant, and it is passed on
 * as the session so that the login carries its tenant-id. A name such as manager@2 leads to the
 * second tenant this way.
 */
async function signIn(username: string): Promise<Session> {
  const credentials = { username, password: demoPassword }
  const { data: tenant } = await call('POST /system/auth/resolve-tenant', {}, credentials)
  return (await call('POST /system/auth/login', tenant, credentials)).data
}

/**
 * Serves as a probe for a token: 0 means that it is accepted, 401 that it is not.
 */
const infoCode = async (session: Session) =>
  (await call('GET /system/auth/get-permission-info', session)).code
const renew = (session: Session) =>
  call(`POST /system/auth/refresh-token?refreshToken=${session.refreshToken}`, session)

beforeEach(() => {
  // Without control the /__control paths answer 404, and the tests on tenants and push devices
  // need them.
  app = createSandbox('http://127.0.0.1', { control: true })
})
// One test moves the clock, which would otherwise stay moved for the tests after it.
afterEach(() => vi.useRealTimers())

describe('tokens', () => {
  it('are refused to a wrong password', async () => {
    const reply = await call('POST /system/auth/login', { tenantId: 1 }, { username: 'admin', password: 'x' })
    expect(reply).toMatchObject({ code: 400, data: null })
  })

  it('expire, and a renewal replaces them', async () => {
    const session = await signIn('driver')
    expect(await infoCode(session)).toBe(0)
    // Sets the clock to the very moment of expiry, which already counts as expired. It stays
    // there, so the renewal below shows that a refresh token outlives its access token.
    vi.setSystemTime(session.expiresTime)
    expect(await infoCode(session)).toBe(401)
    expect(await infoCode((await renew(session)).data)).toBe(0)
    expect(await infoCode(session)).toBe(401)
  })

  it('cannot be used or renewed after logout', async () => {
    const session = await signIn('driver')
    await call('POST /system/auth/logout', session)
    // Both calls have to fail: a logout that ended only the access token would let the refresh
    // token open a new session.
    expect([await infoCode(session), (await renew(session)).code]).toEqual([401, 401])
  })
})

it('keeps tenants apart', async () => {
  // Creates the second tenant, which manager@2 needs in order to sign in.
  await app.request('/__control/tenants', { method: 'POST' })
  const [first, second] = [await signIn('manager'), await signIn('manager@2')]
  await call('DELETE /car/manager/delete?id=1', second)

  // Both tenants start with a car 1. Deleting it in the second must leave the first one's in
  // place.
  expect((await call('GET /car/manager/get?id=1', second)).data).toBeNull()
  expect((await call('GET /car/manager/get?id=1', first)).data).toMatchObject({ id: 1 })
  // The token is valid but belongs to another tenant than the header names, so the answer is 403
  // and not 401.
  expect(await infoCode({ ...second, tenantId: first.tenantId })).toBe(403)
})

it.each([
  ['driver', 403],
  ['reviewer', 403],
  ['manager', 0],
  ['admin', 0],
])('answers the %s who edits a car with code %i', async (account, code) => {
  expect((await call('PUT /car/manager/update', await signIn(account), { id: 1 })).code).toBe(code)
})

it('filters and pages a resource, newest first', async () => {
  const session = await signIn('manager')
  const { data: id } = await call('POST /car/manager/create', session, { id: 1, carGarageId: 2 })
  // The two garageIds form one filter that accepts either garage. total counts all 13 matches,
  // while pageSize cuts the list to two, with the car just created in front.
  const { data } = await call('GET /car/manager/page?garageIds[0]=2&garageIds[1]=3&pageSize=2', session)
  expect(data).toMatchObject({ total: 13, list: [{ id }, { id: 28 }] })
})

it('knows no page-side path, and no control path unless asked to', async () => {
  expect((await call('GET /admin/car/tree', await signIn('admin'))).code).toBe(404)
  // Checks the HTTP status itself, on a sandbox created without the control option.
  expect((await createSandbox('').request('/__control/tenants', { method: 'POST' })).status).toBe(404)
})

it('a push device belongs to whoever bound it last, until they unbind it', async () => {
  const [driver, manager] = [await signIn('driver'), await signIn('manager')]
  const bind = (session: Session, pushToken: string) =>
    call('POST /app/push/bind-device', session, { pushChannel: 'fcm', pushToken })
  // Reads the stored rows through the control path, as a reply to bind or unbind wouldn't show who
  // holds the device.
  const devices = async () =>
    (await (await app.request(`${CONTROL_ROOT}/tenants/${driver.tenantId}/rows/pushDevices`)).json()).data

  expect((await bind(driver, '')).code).toBe(400)
  await bind(driver, 'phone')
  await bind(manager, 'phone')
  // The phone has passed to the manager by now, so the driver's unbinding must not remove it.
  await call('POST /app/push/unbind-device', driver)
  expect(await devices()).toMatchObject([{ userId: manager.userId, pushToken: 'phone' }])
  await call('POST /app/push/unbind-device', manager)
  expect(await devices()).toEqual([])
})

describe('ERP bills', () => {
  // Signs in once and hands out helpers that share the session: read returns only the data, send
  // and setStatus the whole reply, so that a refusal can be checked.
  async function asManager() {
    const session = await signIn('manager')
    return {
      read: async (path: string) => (await call(`GET /erp/${path}`, session)).data,
      send: (route: string, body?: object) => call(route, session, body),
      setStatus: (kind: string, id: number, status: number) =>
        call(`PUT /erp/${kind}/update-status?id=${id}&status=${status}`, session),
    }
  }

  // Each line gives the kind of bill, the record to read, its field and the change expected from
  // auditing bill 1 of that kind. That bill has to be seeded unaudited, or the first step would
  // change nothing.
  it.each([
    ['purchase-in', 'stock/get?productId=11&warehouseId=1', 'count', 4],
    ['purchase-in', 'purchase-order/get?id=2', 'inCount', 4],
    ['sale-out', 'sale-order/get?id=2', 'outCount', 10],
    ['stock-in', 'stock/get?productId=8&warehouseId=2', 'count', 5],
    ['stock-out', 'stock/get?productId=7&warehouseId=1', 'count', -5],
    ['stock-move', 'stock/get?productId=2&warehouseId=3', 'count', 5],
    ['stock-check', 'stock/get?productId=7&warehouseId=1', 'count', 2],
    ['maintenance-out', 'stock/get?productId=5&warehouseId=1', 'count', -1],
    ['finance-receipt', 'sale-out/get?id=3', 'receiptPrice', 5850],
    ['finance-payment', 'purchase-in/get?id=2', 'paymentPrice', 50_000],
  ])('an audited %s changes %s, until it is reversed', async (kind, path, field, change) => {
    const { read, setStatus } = await asManager()
    // A product without a stock record in that warehouse counts as 0, so the first movement can be
    // measured as well.
    const figure = async () => (await read(path))?.[field] ?? 0
    const before = await figure()
    // Status 20 audits the bill and 10 reverses it. The figure is compared with its value before,
    // so the test doesn't depend on the seeded stock.
    await setStatus(kind, 1, 20)
    expect(await figure()).toBe(before + change)
    await setStatus(kind, 1, 10)
    expect(await figure()).toBe(before)
  })

  it('are not changed once audited, and take no stock below 0', async () => {
    const { read, send, setStatus } = await asManager()
    const opening = await read('stock-in/get?id=2')
    expect((await send('PUT /erp/stock-in/update', opening)).msg).toBe('已审核的单据不能修改')
    // Reversing an audited stock-in takes its goods out again, and here there is too little left
    // for that.
    expect((await setStatus('stock-in', 2, 10)).msg).toContain('库存不足')
    // Reads the bill once more to show that neither refused attempt left a partial change on it.
    expect(await read('stock-in/get?id=2')).toEqual(opening)
  })
})
