/*
 * Builds the window style of each route from a short list of traits, and derives the types of
 * valid routes from the same table. Each trait turns a path into a partial style, and the partial
 * styles of a route are merged from left to right, so a later one wins where two set the same key.
 * src/main.ts hands the result to registerPages together with the page loaders, which are keyed by
 * file path without the extension. A route must therefore be spelled exactly like its file, upper
 * and lower case included.
 */
import type { WindowStyle } from '@/platform/pages/windowStyle'

/**
 * All traits take the path, though only the title needs it, so that the table can list them side
 * by side and one loop can call them. A new trait should set keys that no other trait on the same
 * route sets, unless it is meant to override them.
 */
type Trait = (path: string) => WindowStyle

/** The title is the text of `nav.` and the route, with "/" and "-" as "_". */
const titled: Trait = (path) => ({ navigationBarTitleText: `%nav.${path.slice(1).replace(/[/-]/g, '_')}%` })
/**
 * Sets the same key as the titled trait, so a route lists one of the two. The empty string is a
 * value of its own and differs from leaving the title out, as the routes with nothing but their
 * own header do.
 */
const emptyTitle: Trait = () => ({ navigationBarTitleText: '' })
/**
 * Often listed beside the titled trait: the two set different keys, so both survive the merge and
 * such a route keeps its title entry. For /pages/login the merged style holds %nav.pages_login%
 * and the custom navigation style.
 */
const ownHeader: Trait = () => ({ navigationStyle: 'custom' })
/**
 * Adds a single flag, so it combines with a title or an own header in either order.
 */
const pullDown: Trait = () => ({ enablePullDownRefresh: true })
/**
 * Used by the car status and chat routes, in each case beside traits that set other keys.
 */
const noBounce: Trait = () => ({ bounce: 'none' })
/**
 * The merge is shallow: a second trait that sets titleNView on the same route would replace this
 * whole object, text included, rather than add to it.
 */
const filterButton: Trait = () => ({ titleNView: { text: '筛选' } })

/** Every route of the app; its page is the file of the same path under `src/`. */
const traitsByRoute = {
  '/pages/login': [titled, ownHeader],
  '/pages/register': [titled],
  '/pages/index': [titled, ownHeader],

  '/pages/order/pickCar': [titled],
  '/pages/order/index': [ownHeader, pullDown],
  '/pages/order/orderDetail': [titled],
  '/pages/order/history/index': [titled, ownHeader],
  '/pages/order/history/detail': [titled],
  '/pages/order/payLogs': [titled, ownHeader],

  '/pages/common/sign': [ownHeader],
  '/pages/common/webview/index': [titled],
  '/pages/common/textview/index': [titled],
  '/pages/common/chooseLocation': [ownHeader],
  '/pages/common/viewLocation': [ownHeader],

  '/pages/work/index': [titled],
  '/pages/menu/index': [titled],

  '/pages/mine/delivery/index': [titled],
  '/pages/mine/index': [titled, ownHeader],
  '/pages/mine/avatar/index': [titled],
  '/pages/mine/info/index': [titled],
  '/pages/mine/info/edit': [titled],
  '/pages/mine/pwd/index': [titled],
  '/pages/mine/setting/index': [titled, ownHeader],
  '/pages/mine/cache/index': [titled, ownHeader],
  '/pages/mine/help/index': [titled],
  '/pages/mine/about/index': [titled],
  '/pages/mine/purse': [titled],
  '/pages/mine/carMenu': [titled],
  '/pages/mine/car/manage': [ownHeader, pullDown],
  '/pages/mine/car/status': [titled, noBounce, filterButton],
  '/pages/mine/car/detail': [titled],
  '/pages/mine/car/archives': [titled],
  '/pages/mine/car/edit_status': [titled],
  '/pages/mine/order/index': [titled, ownHeader],
  '/pages/mine/order/detail': [titled],
  '/pages/mine/car/statistics': [titled],
  '/pages/mine/customer/statistics': [titled, pullDown],

  '/pages/message/index': [titled, ownHeader, pullDown],
  '/pages/message/chat': [ownHeader, noBounce],
  '/pages/message/groupManage': [titled],
  '/pages/message/reminder-list': [titled],
  '/pages/message/schedule-list': [titled, pullDown],
  '/pages/message/schedule-edit': [titled],
  '/pages/message/shareLocation': [ownHeader],
  '/pages/message/shareLocationGoogle': [ownHeader],
  '/pages/contacts/index': [titled, ownHeader],

  '/pages/erp/index': [titled, ownHeader],
  '/pages/erp/product/list': [titled, ownHeader],
  '/pages/erp/product/detail': [titled, ownHeader],
  '/pages/erp/product/edit': [titled, ownHeader],
  '/pages/erp/purchase/list': [titled, ownHeader],
  '/pages/erp/purchase/detail': [titled, ownHeader],
  '/pages/erp/purchase/edit': [titled, ownHeader],
  '/pages/erp/purchase/in-list': [titled, ownHeader],
  '/pages/erp/purchase/in-detail': [titled, ownHeader],
  '/pages/erp/purchase/in-edit': [titled, ownHeader],
  '/pages/erp/stock/list': [titled, ownHeader],
  '/pages/erp/stock/todo': [titled, ownHeader],
  '/pages/erp/stock/record': [titled, ownHeader],
  '/pages/erp/stock/bill-list': [titled, ownHeader],
  '/pages/erp/stock/bill-detail': [titled, ownHeader],
  '/pages/erp/stock/bill-edit': [titled, ownHeader],
  '/pages/erp/sale/list': [titled, ownHeader],
  '/pages/erp/sale/detail': [titled, ownHeader],
  '/pages/erp/sale/edit': [titled, ownHeader],
  '/pages/erp/sale/out-list': [titled, ownHeader],
  '/pages/erp/sale/out-detail': [titled, ownHeader],
  '/pages/erp/sale/out-edit': [titled, ownHeader],
  '/pages/erp/finance/receipt/list': [titled, ownHeader],
  '/pages/erp/finance/receipt/detail': [titled, ownHeader],
  '/pages/erp/finance/receipt/edit': [titled, ownHeader],
  '/pages/erp/finance/payment/list': [titled, ownHeader],
  '/pages/erp/finance/payment/detail': [titled, ownHeader],
  '/pages/erp/finance/payment/edit': [titled, ownHeader],
  '/pages/erp/repair/list': [titled, ownHeader],
  '/pages/erp/repair/detail': [titled, ownHeader],
  '/pages/erp/repair/edit': [titled, ownHeader],

  '/pages/form/return_car/save': [titled],
  '/pages/form/commission/save': [titled],
  '/pages/form/reimbursement/save': [titled],
  '/pages/form/inspection/save': [titled],
  '/pages/form/accident/save': [titled],
  '/pages/form/expense/save': [titled],
  '/pages/form/expense/detail': [titled, pullDown],
  '/pages/form/condition/save': [titled],
  '/pages/form/parking/save': [titled],
  '/pages/form/success': [emptyTitle],
  '/pages/form/maintenance/save': [titled],
  '/pages/form/record/index': [ownHeader],
  '/pages/form/record/list': [emptyTitle],
  '/pages/form/accident/detail': [titled, pullDown],
  '/pages/form/commission/detail': [titled, pullDown],
  '/pages/form/condition/detail': [titled, pullDown],
  '/pages/form/fine/save': [titled],
  '/pages/form/fine/detail': [titled, pullDown],
  '/pages/form/parking/detail': [titled, pullDown],
  '/pages/form/inspection/detail': [titled, pullDown],
  '/pages/form/reimbursement/detail': [titled, pullDown],
  '/pages/form/get_car/save': [titled],
  '/pages/form/get_car/pdf': [titled],
  '/pages/form/get_car/detail': [titled, pullDown],
  '/pages/form/maintenance/detail': [titled, pullDown],
  '/pages/form/return_car/detail': [titled, pullDown],
  '/pages/form/settlement/index': [titled],
  '/pages/form/settle/save': [titled],
  '/pages/form/change/save': [titled],
  '/pages/form/settle/list': [titled],
  '/pages/form/settle/detail': [titled, pullDown],
  '/pages/form/get_car/update': [titled],
  '/pages/form/return_car/update': [titled],
  '/pages/form/change/detail': [titled, pullDown],
  '/pages/form/statistics': [titled, pullDown],
  '/pages/form/record/check': [titled],
  '/pages/form/accident/pdf': [emptyTitle, ownHeader],
  '/pages/form/voucher/index': [titled],
  '/pages/form/voucher/detail': [titled, pullDown],
  '/pages/form/refund/index': [titled],
  '/pages/form/refund/detail': [titled, pullDown],
  '/pages/form/used/save': [titled],
  '/pages/form/acc_maintenance/save': [titled],
  '/pages/form/acc_maintenance/detail': [titled, pullDown],

  '/pages/driver/apply': [titled, ownHeader],
  '/pages/driver/status': [titled, ownHeader],
} satisfies Record<string, Trait[]>

/**
 * The union of the literal paths above. It exists because the table is checked with satisfies,
 * which keeps the keys as they are written; a type annotation of Record<string, Trait[]> would
 * widen them to string, and a misspelt route would then compile.
 */
export type RoutePath = keyof typeof traitsByRoute
/** A route with or without a query. A text from outside becomes one through `isRouteUrl`. */
export type RouteUrl = RoutePath | `${RoutePath}?${string}`

/**
 * The styles are computed once, when this module is imported, which is before src/main.ts sets the
 * language. That is why a title is kept as a key between percent signs and not as a finished text.
 * The entry has to be a route of the table, and src/main.ts binds the login component to whatever
 * path stands there, so changing the entry means changing that loader too.
 */
export const pageTable = {
  /** Opened first; going back from it leaves the app. */
  entry: '/pages/login',
  defaults: { navigationBarTitleText: 'Mivoland' },
  routes: new Map(
    Object.entries(traitsByRoute).map(([path, traits]): [string, WindowStyle] => [
      path,
      Object.assign({}, ...traits.map((trait) => trait(path))),
    ]),
  ),
}
