export { isPageBlocked, useBackDismiss } from './back'
export { onHide, onLoad, onPullDownRefresh, onReachBottom, onShow, onUnload, usePage } from './hooks'
export { getLaunchUrl } from './launch'
export {
  addBackFilter,
  addInterceptor,
  navigateBack,
  navigateForResult,
  navigateTo,
  redirectTo,
  reLaunch,
  switchTab,
  whenNavigationsSettle,
  type NavigationKind,
  type NavigationResult,
} from './navigation'
export { default as PageStack } from './PageStack.vue'
export { default as PullIndicator } from './PullIndicator.vue'
export { buildRoute, parseRoute, type Query } from './route'
export { getCurrentPages, getTopPage } from './stack'
export { hasRoute, preloadPage, registerPages } from './table'
export { usePullDown } from './usePullDown'
