import { useDelay } from '@/composables/useDelay'
import { LOGIN_PAGE } from '@/domain/permission/pages'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { getToken } from '@/utils/auth'
import { tab } from '@/utils/tab'

/** Sends a user whose session ended while the page was covered to the login page, after saying why. */
export function useSessionCheck() {
  const after = useDelay()

  onShow(() => {
    if (getToken()) return
    showToast(tr('登录过期，需要重新登录'), { duration: 2000 })
    after(1500, () => tab.reLaunch(LOGIN_PAGE))
  })
}
