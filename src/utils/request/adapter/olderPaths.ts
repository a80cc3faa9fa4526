import { emptyPage } from '../emptyAnswers'
import { answered, keepingSegment, moved, segmentAsId, type Rule } from './rules'

/** Their current endpoints answer a bare list. */
const listPaths = {
  '/admin/order/tree': '/car/order/tree',
  '/admin/car/order/tree': '/car/order/tree',
  '/admin/order/history/moneyStatisticsOrder': '/car/order/history/moneyStatisticsOrder',
  '/app/order/history/moneyStatisticsOrder': '/car/order/history/moneyStatisticsOrder',
  '/admin/car/tree': '/car/manager/tree',
  '/admin/garage/tree': '/app/garage/list',
  '/admin/store/tree': '/app/store/list',
  '/admin/garage/list': '/app/garage/list',
  '/admin/car/model/tree': '/car/model/tree',
  '/admin/car/brand/tree': '/car/brand/tree',
  '/admin/car/type/tree': '/car/type/tree',
  '/admin/car/company/tree': '/car/company/tree',
  '/etc/manager/tree': '/admin/etc-manager/tree',
  '/system/user/tree': '/system/user/simple-list',
  '/admin/car/equipment/list': '/app/equipment/list',
  '/admin/car/equipment/tree': '/app/equipment/list',
  '/system/user/manager': '/system/user/simple-list',
  '/system/user/optionselect': '/system/user/simple-list',
  '/form/base/list': '/form/base/page',
  '/form/base/reviewerList': '/form/base/page',
}

const retiredPaths: Rule[] = [
  { from: '/system/auth/heartbeat', to: answered(true) },
  { from: '/system/user/heartbeat', to: answered(true) },
  { from: '/app/promotion/current', to: answered(null) },
  { from: '/support/analysis/auth', to: answered({ cards: [], dateNote: '' }) },
  { from: '/form/accident/jianjishu/upload', to: answered(true) },
  { from: '/form/accident/jianjishu/update', to: answered(true) },
  { from: '/form/accident/bizStage/update', to: answered(true) },
  { from: '/car/parameters/list', to: () => ({ localAnswer: emptyPage() }) },
  { from: '/car/parameters', to: answered(true) },
  { from: '/car/parameters/*', to: answered(true) },
  { from: '/common/cos/delete', to: answered(true) },
]

/**
 * The shape for endpoints that answer by pages: /admin/car/list becomes /car/manager/page with
 * this flag beside it. Many rules share the one object, so nothing may write to it.
 */
const page = { page: true }
/**
 * The shape for endpoints whose data is itself the list of rows. It can be joined with the page
 * flag, as for /support/customer/page.
 */
const rowsFromData = { rowsFromData: true }

/** The first match wins: exact paths stand before the "*" that would read them as an id. */
export const olderPaths: Rule[] = [
  ...Object.entries(listPaths).map(([from, path]) => ({ from, to: moved(path, rowsFromData) })),
  ...retiredPaths,

  { from: '/system/user/profile', method: 'get', to: moved('/system/user/profile/get') },
  { from: '/system/user/profile', method: 'put', to: moved('/system/user/profile/update') },
  { from: '/system/user/profile/updatePwd', to: moved('/system/user/profile/update-password') },
  { from: '/system/user/list', to: moved('/system/user/page', page) },
  { from: '/support/customer/page', to: moved('/system/customer/list', { ...page, ...rowsFromData }) },

  { from: '/admin/order/list', to: moved('/car/order/page', page) },
  { from: '/admin/order', method: 'post', to: moved('/car/order/create') },
  { from: '/admin/order', method: 'put', to: moved('/car/order/update') },
  { from: '/app/order', method: 'post', to: moved('/car/order/create') },
  { from: '/admin/order/by/*', to: keepingSegment('/car/order/by') },
  { from: '/app/order/detail/*', to: keepingSegment('/car/order/by') },
  { from: '/admin/order/status', to: moved('/car/order/status') },
  { from: '/admin/order/cancelOrder', to: moved('/car/order/cancelOrder') },
  { from: '/admin/order/operator', to: moved('/car/order/operator') },
  { from: '/admin/order/*', method: 'delete', to: segmentAsId('/car/order/delete') },
  { from: '/app/order/*', method: 'delete', to: segmentAsId('/car/order/delete') },

  { from: '/admin/car/list', to: moved('/car/manager/page', page) },
  { from: '/admin/car/statistics', to: moved('/car/manager/statistics', rowsFromData) },
  { from: '/admin/car/freeCar', to: moved('/car/manager/freeCar', rowsFromData) },
  { from: '/admin/car/nextStatus', to: moved('/car/manager/nextStatus') },
  { from: '/admin/car', method: 'post', to: moved('/car/manager/create') },
  { from: '/admin/car', method: 'put', to: moved('/car/manager/update') },
  { from: '/admin/car/carLogs/*', to: keepingSegment('/car/manager/carLogs') },
  { from: '/admin/car/*', method: 'get', to: segmentAsId('/car/manager/get') },
  { from: '/admin/car/*', method: 'delete', to: segmentAsId('/car/manager/delete') },
  { from: '/admin/insuranceCompany/tree', to: moved('/car/insurance/page', page) },

  { from: '/form/updates', method: 'post', to: moved('/form/follow-updates/create') },
  { from: '/form/updates/list', method: 'get', to: moved('/form/follow-updates/page', page) },
  { from: '/form/pdfConfig/*', to: keepingSegment('/form/pdf-config/by-type') },
]
