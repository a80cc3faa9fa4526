/*
 * Checks legacyPathRewrite with three tables: paths that get a new address, paths that pass
 * unchanged and retired paths that are answered locally. The whole result is compared, so a
 * parameter or shape flag that a row does not name fails too.
 */
import { describe, expect, it } from 'vitest'
import { legacyPathRewrite } from '.'

const page = { page: true }

describe('legacyPathRewrite', () => {
  // Several rows guard the order of the rules: a delete of /admin/order/status must not read
  // "status" as an id. An order number that stays in the path keeps its encoding, as A%2F1 does,
  // while one that moves into params is decoded, so A%261 becomes A&1.
  it.each([
    ['post', '/admin/car/type/tree', { path: '/car/type/tree', shape: { rowsFromData: true } }],
    ['get', '/system/user/profile', { path: '/system/user/profile/get' }],
    ['put', '/system/user/profile', { path: '/system/user/profile/update' }],
    [
      'get',
      '/support/customer/page',
      { path: '/system/customer/list', shape: { ...page, rowsFromData: true } },
    ],
    ['get', '/app/order/detail/A%2F1', { path: '/car/order/by/A%2F1' }],
    ['delete', '/admin/order/status', { path: '/car/order/status' }],
    ['delete', '/admin/order/7', { path: '/car/order/delete', params: { id: '7' } }],
    ['get', '/admin/car/list', { path: '/car/manager/page', shape: page }],
    ['get', '/admin/car/a%20b', { path: '/car/manager/get', params: { id: 'a b' } }],
    ['get', '/form/pdfConfig/2', { path: '/form/pdf-config/by-type/2' }],
    ['get', '/form/pickup/tree', { path: '/form/order-pick-up/page', shape: page }],
    ['post', '/form/condition', { path: '/car/condition/create' }],
    ['put', '/form/expense', { path: '/form/day-expense/update' }],
    ['post', '/form/acc-maintenance/reviewer', { path: '/form/maintenance/reviewer' }],
    ['get', '/form/change/addInvoice', { path: '/form/order-change/addInvoice' }],
    ['delete', '/form/return/7', { path: '/form/order-return/delete', params: { id: '7' } }],
    ['get', '/form/pickup/by/A1/2', { path: '/form/order-pick-up/by/A1' }],
    [
      'get',
      '/form/commission/by/A%261/2/x',
      {
        path: '/form/order-commission/page',
        params: { orderId: 'A&1', type: '2' },
        shape: { firstRow: true },
      },
    ],
  ])('rewrites %s %s', (method, path, expected) => {
    expect(legacyPathRewrite(path, method)).toEqual(expected)
  })

  // Each row misses a rule narrowly: by its method, as a get of /app/order/7, where only delete
  // has a rule; by one segment too many; or by a longer name, as returnInvoice is not the family
  // "return".
  it.each([
    ['get', '/app/order/7'],
    ['put', '/admin/car/7'],
    ['get', '/form/pickup'],
    ['post', '/form/pickup/7'],
    ['get', '/form/fine/a/b'],
    ['get', '/form/returnInvoice/apply'],
    ['get', '/form/voucher/list'],
    ['get', '/form/pdfConfig/1/2'],
    ['get', '/car/parameters/1/2'],
  ])('leaves %s %s alone', (method, path) => {
    expect(legacyPathRewrite(path, method)).toEqual({ path })
  })

  // The rules for these paths name no method, so post serves for all of them.
  it.each([
    ['/form/parking/downPDF', { data: null }],
    ['/form/accident/bizStage/update', { data: true }],
    ['/car/parameters/9', { data: true }],
    ['/car/parameters/list', { rows: [], total: 0, data: { list: [], total: 0 } }],
    ['/support/analysis/auth', { data: { cards: [], dateNote: '' } }],
  ])('answers the retired %s', (path, fields) => {
    expect(legacyPathRewrite(path, 'post')).toEqual({ localAnswer: { code: 200, msg: 'success', ...fields } })
  })
})
