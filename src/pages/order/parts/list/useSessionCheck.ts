import { LOGIN_PAGE } from '@/domain/permission/pages'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onShow, onUnload, reLaunch } from '@/platform/pages'
import { getToken } from '@/utils/auth'

/** Sends a user whose session ended while the page was covered to the login page, after saying why. */
export function useSessionCheck() {
  let timer: ReturnType<typeof setTimeout> | undefined

  onShow(() => {
    if (getToken()) return
    showToast(tr('登录过期，需要重新登录'), { duration: 2000 })
    timer ??= setTimeout(() => reLaunch(LOGIN_PAGE), 1500)
  })
  onUnload(() => clearTimeout(timer))
}
