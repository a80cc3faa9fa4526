/*
 * Ties page paths to the rules that guard them, and names the few pages with a special part in
 * navigation. The form pages are generated from their kinds and the ERP screens from the action
 * tree; the rest is written out. All are spread into one table, where the last entry for a path
 * wins, so an exception to a generated form rule has to stand after `formPages`. Where
 * `dynamicPages` has an entry for the path, that one replaces the rule given here.
 */
import { formAction, formKinds, formRoute, type FormKindKey } from '@/domain/form/kinds'
import type { RoutePath } from '@/pageTable'
import type { Action } from './actions'
import { erpAreaActions } from './erpActions'
import { anyOf, type PermissionRule } from './rule'

export const LOGIN_PAGE = '/pages/login'
/**
 * Guarded by `order.view`, so a signed-in user can be refused here, unlike on the page below.
 */
export const ORDER_LIST_PAGE = '/pages/order/index'
/** Open to every signed-in user, so it is where a refusal ends. */
export const MINE_PAGE = '/pages/mine/index'
export const WEB_VIEW_PAGE = '/pages/common/webview/index'

/** They send the user's position as soon as they open. */
export const LIVE_SHARE_PAGES: readonly string[] = [
  '/pages/message/shareLocation',
  '/pages/message/shareLocationGoogle',
] satisfies RoutePath[]

/** The pages that open without a session. */
export const APP_PUBLIC_PAGES: readonly string[] = [
  LOGIN_PAGE,
  '/pages/register',
  WEB_VIEW_PAGE,
  '/pages/driver/apply',
  '/pages/driver/status',
] satisfies RoutePath[]

/**
 * Works through the paths of the page table, so `pages` takes names that exist there and the
 * compiler refuses others.
 */
type PageName<Path = RoutePath> = Path extends `/pages/${infer Name}` ? Name : never
type PageRules = Record<string, PermissionRule>

const pages = (rule: PermissionRule, ...names: PageName[]): PageRules =>
  Object.fromEntries(names.map((name) => [`/pages/${name}`, rule]))

/**
 * A reviewer may open a record without the right to list that form.
 */
const readForm = (kind: FormKindKey) => anyOf(formAction(kind, 'list'), formAction(kind, 'reviewer'))
const writeForm = (kind: FormKindKey) => anyOf(formAction(kind, 'add'), formAction(kind, 'edit'))

/**
 * Where `savePage` is set, the right to add or to edit opens the form; otherwise it takes the
 * right to add. The kind `used` gets no detail page.
 */
const formPages: PageRules = Object.fromEntries([
  ...formKinds.map(({ key, savePage }) => [
    formRoute(key),
    savePage ? writeForm(key) : formAction(key, 'add'),
  ]),
  ...formKinds
    .filter(({ key }) => key !== 'used')
    .map(({ key }) => [formRoute(key, 'detail'), readForm(key)]),
])

/** `erp.purchase.inList` guards purchase/in-list; the finance pages lie one folder deeper: receipt/list. */
const erpPages: PageRules = Object.fromEntries(
  Object.entries(erpAreaActions).flatMap(([area, actions]) =>
    Object.keys(actions).map((action) => {
      // Replaces the first capital alone: `inList` becomes `in-List`, then `in-list`, and under
      // finance `receiptList` becomes `receipt/list`. An action without a capital keeps its name;
      // one with two, say `inListAll`, would end as `in-listall`.
      const page = action.replace(/[A-Z]/, area === 'finance' ? '/$&' : '-$&').toLowerCase()
      // The cast is needed because `Object.keys` yields plain strings. The keys do exist, as the
      // action tree spreads the same `erpAreaActions` under `erp`.
      return [`/pages/erp/${area}/${page}`, `erp.${area}.${action}` as Action]
    }),
  ),
)

/** The rule of every page that is not public; null opens it to every signed-in user. */
export const APP_PAGE_PERMISSIONS: PageRules = {
  ...pages(null, 'index', 'work/index', 'common/textview/index', 'common/viewLocation', 'form/success'),
  ...pages(null, 'mine/index', 'mine/avatar/index', 'mine/info/index', 'mine/info/edit', 'mine/pwd/index'),
  ...pages(null, 'mine/setting/index', 'mine/cache/index', 'mine/help/index', 'mine/about/index'),
  ...pages(anyOf('form.settlement.list', 'form.settlement.add'), 'mine/purse'),
  ...pages('customer.statistics', 'mine/customer/statistics'),

  ...pages('order.view', 'order/index', 'order/orderDetail', 'order/history/index', 'order/history/detail'),
  ...pages('order.view', 'mine/order/index', 'mine/order/detail'),
  ...pages('order.operate', 'common/sign', 'order/pickCar', 'mine/delivery/index'),
  ...pages('payment.logs', 'order/payLogs'),

  ...pages('car.view', 'menu/index', 'mine/carMenu'),
  ...pages('car.view', 'mine/car/manage', 'mine/car/status', 'mine/car/detail', 'mine/car/archives'),
  ...pages('car.edit', 'mine/car/edit_status'),
  ...pages('car.statistics', 'mine/car/statistics'),

  ...pages('message.location', 'common/chooseLocation'),
  ...pages('message.view', 'message/index'),
  ...pages('message.chat', 'message/chat', 'message/shareLocation', 'message/shareLocationGoogle'),
  ...pages('message.group.manage', 'message/groupManage'),
  ...pages('message.urgent', 'message/reminder-list'),
  ...pages('message.schedule.view', 'message/schedule-list'),
  ...pages('message.schedule.edit', 'message/schedule-edit'),
  ...pages('contacts.view', 'contacts/index'),

  ...formPages,
  ...pages('form.getCar.edit', 'form/get_car/update'),
  ...pages('form.returnCar.edit', 'form/return_car/update'),
  ...pages(readForm('getCar'), 'form/get_car/pdf'),
  ...pages(readForm('accident'), 'form/accident/pdf'),
  ...pages('form.settlement.list', 'form/settle/list', 'form/settlement/index'),
  ...pages('form.record.dynamic', 'form/record/index', 'form/record/list'),
  ...pages('form.record.check', 'form/record/check'),
  ...pages('form.record.statistics', 'form/statistics'),

  ...pages('erp.home', 'erp/index'),
  ...erpPages,
}
