import { showModal, showToast, type ModalOptions } from '@/platform/feedback'
import {
  navigateTo as openPage,
  redirectTo,
  reLaunch,
  switchTab,
  type NavigationKind,
} from '@/platform/pages'

/** A short message that blocks touches while it shows. */
export function Toast(title: string, duration = 1500, mask = true) {
  showToast(title, { duration, mask })
}

/** Fulfils with true on confirm and rejects with false on cancel. @public */
export async function Modal(
  content: string,
  title = '',
  options: ModalOptions = { showCancel: true, cancelText: '取消', confirmText: '确定' },
): Promise<true> {
  return (await showModal({ title, content, ...options })) || Promise.reject(false)
}

/** Runs one of the page runtime's navigations by its name. @public */
export function navigateTo(url: string, kind: NavigationKind = 'navigateTo') {
  void { navigateTo: openPage, redirectTo, reLaunch, switchTab }[kind](url)
}
