import { expect, test } from 'vitest'
import { dynamicPages } from '@/domain/permission/dynamicPages'
import { APP_PAGE_PERMISSIONS, APP_PUBLIC_PAGES } from '@/domain/permission/pages'
import { pageTable } from '@/pageTable'
import { canAccessPage, filterFormTypeItems, getPageRule, resolveRule, setPermissionSource } from '.'

const signIn = (permissions: string[], roles: string[] = []) =>
  setPermissionSource(() => ({ permissions, roles, menuIds: [] }))

test('every route is public or has an entry, and every entry names a route and known actions', () => {
  const routes = [...pageTable.routes.keys()].sort()
  expect([...APP_PUBLIC_PAGES, ...Object.keys(APP_PAGE_PERMISSIONS)].sort()).toEqual(routes)
  expect(Object.keys(dynamicPages).filter((path) => routes.includes(path))).toHaveLength(25)
  const asked = Object.values(APP_PAGE_PERMISSIONS).flatMap((rule) => resolveRule(rule)?.any ?? [])
  expect(asked.filter((permission) => !permission.includes(':'))).toEqual([])
})

test.each([
  ['pages/erp/finance/receipt/list?a=1', 'erp.finance.receiptList'],
  ['/pages/erp/purchase/in-detail', 'erp.purchase.inDetail'],
  ['/pages/form/accident/save?accident_id=12', 'form.accident.edit'],
  ['/pages/form/accident/save?accident_id=%20&id=3', 'form.accident.edit'],
  ['/pages/form/accident/save?id=%20', 'form.accident.add'],
  ['/pages/form/parking/save?parking_id=7&parking_id=', 'form.parking.edit'],
  ['/pages/form/get_car/save?id=1', 'form.getCar.add'],
  ['/pages/form/settle/save?settlement_id=1', 'form.settlement.add'],
  ['/pages/form/settlement/index?settlement_id=1', 'form.settlement.edit'],
  ['/pages/erp/stock/bill-edit?billType=move&id=1', 'erp:stock-move:update'],
  ['/pages/erp/stock/bill-edit?billType=constructor', 'erp:stock-in:create'],
  ['/pages/form/record/index?type=check', 'form.record.check'],
  ['/pages/form/record/index?type=check&form_type=6', 'form.accident.reviewer'],
  ['/pages/form/record/list?type=my&form_type=3', { any: ['form.expense.list', 'form.expense.add'] }],
  ['/pages/form/record/list?type=check&form_type=11', 'form.record.check'],
  ['/pages/form/record/list?form_type=0', 'form.record.dynamic'],
  ['/pages/form/record/index?type=my&form_type=junk', 'form.record.my'],
])('%s needs %j', (url, rule) => {
  expect(getPageRule(url)).toEqual(rule)
})

test('the pages of a switched-off feature are closed to an administrator too', () => {
  signIn(['*:*:*'], ['admin'])
  const urls = ['/pages/message/chat?chatId=1', '/pages/common/chooseLocation', '/pages/erp/index']
  expect(urls.filter(canAccessPage)).toEqual(['/pages/erp/index'])
})

test('a picker keeps the entry for all kinds and the kinds that the user may see', () => {
  signIn(['form:parking:query', 'form:order-fine:reviewer', 'form:refund:list'])
  const items = [0, undefined, 1, '7', 8, 15].map((value) => ({ value }))
  const kept = filterFormTypeItems(items, 'viewOrReview')
  expect(kept.map(({ value }) => value)).toEqual([0, undefined, '7', 8])
})
