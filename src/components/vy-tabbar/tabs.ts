/*
 * Describes the tabs of the bar as plain records: where each leads, its two pictures, its label,
 * and the permission and feature it depends on. The list names the conditions but does not apply
 * them.
 */
import type { FeatureName } from '@/domain/featureFlags'
import type { Action } from '@/domain/permission/actions'
import { MINE_PAGE, ORDER_LIST_PAGE } from '@/domain/permission/pages'
import { textKey } from '@/locales'
import type { RoutePath } from '@/pageTable'

export interface TabRecord {
  pagePath: RoutePath
  icon: string
  selectedIcon: string
  textKey?: string
  /** The label of a tab without a text key. */
  text?: string
  /**
   * Zero means no badge, which is when `dot` can show.
   */
  badge: number
  /** Shown while there is no badge. */
  dot?: boolean
  /**
   * A tab that names neither a permission nor a feature, such as the last one, depends on nothing
   * here.
   */
  permission?: Action
  feature?: FeatureName
}

export const MESSAGES_PAGE = '/pages/message/index'

/**
 * The facts are spread last, so they can override the defaults, the zero badge included.
 */
const tab = (picture: string, pagePath: RoutePath, facts: Partial<TabRecord>): TabRecord => ({
  pagePath,
  icon: `/static/images/tabbar/${picture}.png`,
  selectedIcon: `/static/images/tabbar/${picture}_.png`,
  badge: 0,
  ...facts,
})

/**
 * Builds new records at each call, so a badge set in one list does not show up in another.
 */
export const defaultTabs = () => [
  tab('home', ORDER_LIST_PAGE, { textKey: textKey('订单'), permission: 'order.view' }),
  tab('work', '/pages/mine/car/manage', { textKey: textKey('车辆管理'), permission: 'car.view' }),
  tab('msg', MESSAGES_PAGE, { textKey: textKey('消息'), permission: 'message.view', feature: 'im' }),
  tab('txl', '/pages/contacts/index', {
    textKey: textKey('通讯录'),
    permission: 'contacts.view',
    feature: 'contacts',
  }),
  tab('mine', MINE_PAGE, { textKey: textKey('我的') }),
]
