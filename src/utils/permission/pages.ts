import { featureFlags } from '@/config'
import { dynamicPages } from '@/domain/permission/dynamicPages'
import {
  APP_PAGE_PERMISSIONS,
  APP_PUBLIC_PAGES,
  LIVE_SHARE_PAGES,
  MINE_PAGE,
  ORDER_LIST_PAGE,
} from '@/domain/permission/pages'
import type { PermissionRule } from '@/domain/permission/rule'
import { showToast } from '@/platform/feedback'
import { buildRoute, getCurrentPages, getTopPage, navigateBack, parseRoute, reLaunch } from '@/platform/pages'
import { can } from './actions'

const STEP_BACK_DELAY_MS = 200

export interface GuardPageOptions {
  message?: string
  /** After a refusal, also leave the page on screen. */
  redirect?: boolean
  /** Where to go when there is no page below it. */
  fallback?: string
}

export const normalizePath = (url?: string | null) => parseRoute(url ?? '').path

export const isPublicPage = (url: string) => APP_PUBLIC_PAGES.includes(normalizePath(url))

/** The address is read by the page runtime's own parser, so a rule sees the query that its page will. */
export function getPageRule(url: string): PermissionRule {
  const { path, query } = parseRoute(url)
  return dynamicPages[path]?.(query) ?? APP_PAGE_PERMISSIONS[path]
}

/** By rights and feature switches; whether there is a session is the navigation guard's question. */
export const canAccessPage = (url: string) =>
  !featureFlags.isHiddenFeatureRoute(url) && (isPublicPage(url) || can(getPageRule(url)))

export const getDefaultHomePage = () => (canAccessPage(ORDER_LIST_PAGE) ? ORDER_LIST_PAGE : MINE_PAGE)

/** Where an address leads that comes from a notification or a launch. It must not share the user's position. */
export function fromOutside(url: string): string {
  const { path, query } = parseRoute(url)
  if (!LIVE_SHARE_PAGES.includes(path)) return url
  return buildRoute('/pages/message/chat', { chatId: query.conversationId })
}

let isSteppingBack = false

/** Leaves whichever page is on screen when the delay is over. Refusals that come until then share the step. */
export function stepBack(delay: number, fallback = MINE_PAGE) {
  if (isSteppingBack) return
  isSteppingBack = true
  setTimeout(async () => {
    await (getCurrentPages().length > 1 ? navigateBack() : reLaunch(fallback))
    isSteppingBack = false
  }, delay)
}

export function guardPage(url: string, { message, redirect, fallback }: GuardPageOptions = {}): boolean {
  if (canAccessPage(url)) return true
  showToast(message || '暂无页面访问权限')
  if (redirect) stepBack(STEP_BACK_DELAY_MS, fallback || MINE_PAGE)
  return false
}

export const getCurrentRouteUrl = () => getTopPage()?.url ?? ''

/** @public */
export const canAccessCurrentRoute = () => canAccessPage(getCurrentRouteUrl())

/** Save pages ask again just before they submit: rights can change while a form is being filled. */
export const guardCurrentRoute = (options?: GuardPageOptions) => guardPage(getCurrentRouteUrl(), options)

export const pageChecks = {
  canAccessCurrentRoute,
  canAccessPage,
  getCurrentRouteUrl,
  getDefaultHomePage,
  getPageRule,
  guardCurrentRoute,
  guardPage,
  isPublicPage,
  normalizePath,
}
