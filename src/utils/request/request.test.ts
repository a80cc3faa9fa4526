import { beforeEach, describe, expect, it, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { fakeServer } from '@/testing/fakeServer'
import { setToken } from '@/utils/auth'
import { apiPath, errorText, http, request } from '.'
import { NETWORK_ERROR } from './errors'

const query = vi.hoisted((): Record<string, string> => ({}))
vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showModal: vi.fn() }))
vi.mock('@/platform/pages', () => ({
  getTopPage: () => ({ path: '/pages/order/orderDetail', query }),
}))

const toasts = () => vi.mocked(showToast).mock.calls.map(([text]) => text)
const failing = (status: number, body: unknown = {}) => Response.json(body, { status })

beforeEach(() => {
  storage.clear()
  vi.clearAllMocks()
})

describe('what is sent', () => {
  it('encodes the query, with the path winning over the parameters and the page number twice', async () => {
    const calls = fakeServer()
    const params = { pageNum: 2, q: 'old', statuses: [0, null, 2], keyword: '', paid: false }
    await request({ url: '/x?q=a+b%26c&flag&cut=1=2&odd=5%?dropped=1', params })
    expect(calls[0]?.line).toBe(
      'GET /x?pageNum=2&q=a%2Bb%26c&statuses%5B0%5D=0&statuses%5B2%5D=2&paid=false&cut=1&odd=5%25&pageNo=2',
    )
    expect(params).not.toHaveProperty('pageNo')
  })

  it('lets no id reach another endpoint, and encodes it once', async () => {
    const calls = fakeServer()
    await request({ url: apiPath`/admin/order/by/${'../user?x#\ud83d'}` })
    await request({ url: apiPath`/form/fine/${'a/b%20'}` })
    for (const id of ['', '.', '..', undefined]) {
      await expect(request({ url: apiPath`/form/fine/${id}` })).rejects.toMatchObject({ code: 404 })
      await expect(request({ url: apiPath`/im/${id}/members` })).rejects.toMatchObject({ code: 404 })
    }
    expect(calls.map(({ line }) => line)).toEqual([
      'GET /car/order/by/..%2Fuser%3Fx%23%EF%BF%BD',
      'GET /form/order-fine/get?id=a%2Fb%2520',
    ])
  })

  it('carries the session, the route without what only its page needs, and the trace', async () => {
    const members = JSON.stringify(Array.from({ length: 300 }, (_, id) => ({ id, name: '田中' })))
    Object.assign(query, { id: '甲 1', name: '', token: 'secret', members, note: '长'.repeat(200), tab: '2' })
    const calls = fakeServer()
    setToken({ accessToken: 'T', tenantId: 7 })
    storage.set('visitTenantId', 9)
    await http.get('/x', {
      trace: { page: 'Café', action: '保存' },
      header: { 'Tenant-Id': '1', extra: 'e' },
    })
    await http.get('/x', { headers: { isToken: false } })

    const always = {
      'X-Oper-Client': 'app',
      'X-Oper-Route': 'pages/order/orderDetail?id=%E7%94%B2%201',
      'tenant-id': '7',
    }
    expect(calls[0]?.headers).toEqual({
      ...always,
      'X-Oper-Page': 'Café',
      'X-Oper-Action': '%E4%BF%9D%E5%AD%98',
      Authorization: 'Bearer T',
      'X-Timezone': 'Asia/Tokyo',
      'visit-tenant-id': '9',
      extra: 'e',
    })
    expect(calls[1]?.headers).toEqual(always)
  })

  it('sends nothing for a retired path', async () => {
    const calls = fakeServer()
    expect(await http.post('/common/cos/delete', {})).toMatchObject({ code: 200, data: true })
    expect(calls).toEqual([])
  })
})

describe('a success', () => {
  it.each([
    ['/x', { list: [1, 2] }, { rows: [1, 2], total: 0 }],
    ['/x', { list: [1], records: [2, 3] }, { rows: [2, 3], total: 2 }],
    ['/admin/car/tree', [1], { rows: [1], total: 1 }],
    ['/form/fine/by/A', { list: [] }, { data: null }],
    ['/form/fine/by/A', { list: [{ status: 9 }, { status: 3 }, { status: 0 }] }, { data: { status: 3 } }],
    ['/form/fine/by/A', { list: [{ status: 9 }] }, { data: { status: 9 } }],
    ['/form/fine/by/A', { list: [{ finePhoto: 'a, b,' }, {}] }, { data: { finePhoto: ['a', 'b'] } }],
    [
      '/form/condition/list',
      { list: [{ sign: ['s'] }] },
      { rows: [{ sign: 's' }], data: { list: [{ sign: ['s'] }] } },
    ],
    [
      '/form/fine/1',
      { operUserName: 'Ken', payDetails: { amount: 1 }, unknown: 1 },
      {
        data: {
          nickName: 'Ken',
          nickname: 'Ken',
          payDetails: [{ amount: 1 }],
          photo: [],
          carKey: '',
          unknown: 1,
        },
      },
    ],
  ])('of %s with %j is reshaped', async (url, data, expected) => {
    fakeServer(() => ({ code: '0', data }))
    expect(await request({ url })).toMatchObject({ code: 200, ...expected })
  })

  it('is left as it is when bytes were asked for', async () => {
    fakeServer(() => new Response('ok', { status: 500 }))
    expect((await request({ url: '/file', responseType: 'arraybuffer' })).byteLength).toBe(2)
  })

  it('of a change may come without content', async () => {
    fakeServer(() => new Response(null, { status: 204 }))
    expect(await http.put('/x', {})).toMatchObject({ code: 200, data: null })
  })

  it('gives a bare list rows, and keeps a total that the server sent', async () => {
    fakeServer(({ line }) => {
      return line.includes('bare') ? ['a'] : { data: ['a'], ...(line.includes('total') && { total: 7 }) }
    })
    expect(await http.page('/x')).toMatchObject({ rows: ['a'], total: 1 })
    expect(await http.page('/bare')).toMatchObject({ rows: ['a'], total: 1 })
    expect(await http.page('/total')).toMatchObject({ rows: ['a'], total: 7 })
  })
})

describe('a read refused with 403', () => {
  it.each([
    ['/admin/order/list', { rows: [], total: 0, data: { list: [], total: 0 } }],
    ['/form/fine/by/A', { rows: [], total: 0, data: { list: [], total: 0 } }],
    ['/app/equipment/list', { rows: [], total: 0, data: [] }],
    ['/admin/car/1', { data: null }],
    ['/app/order/1', { data: [] }],
  ])('resolves empty for %s, but only from `request`', async (url, expected) => {
    fakeServer(() => ({ code: 403 }))
    expect(await request({ url })).toEqual({ code: 200, msg: 'success', refused: true, ...expected })
    for (const read of [http.page(url), http.record(url), http.get(url)]) {
      await expect(read).rejects.toMatchObject({ code: 403 })
    }
    expect(toasts()).toEqual([])
  })
})

describe('a failure', () => {
  it.each([
    [404, { msg: 'other' }, '访问资源不存在'],
    [502, undefined, '系统未知错误，请反馈给管理员'],
    [500, { msg: ' 系统异常！ ' }, NETWORK_ERROR.msg],
    [500, { msg: '<!DOCTYPE html><p>' }, NETWORK_ERROR.msg],
    [200, { code: 500, msg: ' 库存不足 ' }, '库存不足'],
    [200, { code: 1002, msg: '密码错误' }, '密码错误'],
  ])('with status %i and %j shows and rejects with %s', async (status, body, msg) => {
    fakeServer(() => failing(status, body))
    await expect(request({ url: '/x' })).rejects.toEqual({
      code: body && 'code' in body ? body.code : status,
      msg,
      data: body ?? {},
    })
    expect(toasts()).toEqual([msg])
  })

  it('is shown for a refused change too, but not for a silent call', async () => {
    fakeServer(({ line }) => failing(line.startsWith('POST') ? 403 : 500))
    await expect(http.post('/x')).rejects.toMatchObject({ code: 403 })
    await expect(http.get('/x', { hideErrorToast: true })).rejects.toMatchObject({ code: 500 })
    expect(toasts()).toEqual(['暂无权限'])
  })

  it.each(['get', 'put'] as const)("is what a hotspot's page in answer to a %s is", async (method) => {
    fakeServer(() => new Response('<!DOCTYPE html><p>Free Wi-Fi'))
    await expect(request({ url: '/x', method })).rejects.toBe(NETWORK_ERROR)
  })

  it.each(['', 'OK', {}, { error: 'unavailable' }])('is what %j in answer to a call is', async (body) => {
    fakeServer(() => (typeof body === 'string' ? new Response(body) : body))
    await expect(http.put('/x', {})).rejects.toBe(NETWORK_ERROR)
    await expect(http.page('/x')).rejects.toBe(NETWORK_ERROR)
  })

  it('without a reply rejects with its code, and says so', async () => {
    fakeServer(() => Promise.reject(new TypeError('Failed to fetch')))
    await expect(request({ url: '/x' })).rejects.toBe(NETWORK_ERROR)
    expect(toasts()).toEqual([NETWORK_ERROR.msg])
  })

  it('has a text, whatever was rejected', () => {
    const rejections = ['a', { msg: 'b', message: 'x' }, new Error('c'), { msg: 5 }, null]
    expect(rejections.map((error) => errorText(error, '-'))).toEqual(['a', 'b', 'c', '-', '-'])
  })
})
