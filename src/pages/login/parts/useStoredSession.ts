import { ref } from 'vue'
import { LOGIN_PAGE } from '@/domain/permission/pages'
import { getTopPage, onShow, preloadPage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { getToken, noteSession, removeAccessToken } from '@/utils/auth'
import { getDefaultHomePage } from '@/utils/permission'
import { useGoHome } from './useGoHome'

/** Whenever the page is shown with a token stored: on to the home page if it still holds, else to the form. */
export function useStoredSession() {
  const user = useUserStore()
  const goHome = useGoHome()
  const checkingToken = ref(!!getToken())

  onShow(async () => {
    checkingToken.value = !!getToken()
    if (!checkingToken.value) return
    const isSameSession = noteSession()
    preloadPage(getDefaultHomePage())
    try {
      await user.GetInfo()
      if (await goHome()) return
    } catch {
      // The form says it all: sign in again. Under any other page, though, the user is already at work.
      if (getTopPage()?.path === LOGIN_PAGE && isSameSession()) removeAccessToken()
    }
    checkingToken.value = false
  })

  return { checkingToken }
}
