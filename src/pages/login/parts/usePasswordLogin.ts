import { reactive, ref } from 'vue'
import { TENANT_NOT_FOUND } from '@/api/loginApi'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { required, type Check } from '@/domain/checks'
import { ORDER_LIST_PAGE } from '@/domain/permission/pages'
import { t } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { preloadPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store'
import { getToken } from '@/utils/auth'
import { errorText } from '@/utils/request'
import { useGoHome } from './useGoHome'

const SAVED_USERNAME_KEY = 'saved_username'

const loginChecks: Check<{ username: string; password: string; agreed: boolean }>[] = [
  required('username', () => t('login.inputUsername')),
  required('password', () => t('login.inputPassword')),
  { fails: ({ agreed }) => !agreed, text: () => t('login.agreeFirst'), anchor: 'agreed' },
]

export function usePasswordLogin() {
  const user = useUserStore()
  const goHome = useGoHome()
  const findFailure = useFirstFailure()
  const { busy: loading, run } = useBusy()
  const loginForm = reactive({ username: storage.getText(SAVED_USERNAME_KEY), password: '' })
  const agreedToTerms = ref(false)

  async function loginSuccess() {
    try {
      await user.GetInfo()
      await goHome()
    } catch (error) {
      showToast(errorText(error, t('login.getInfoFailed')), { duration: 3000 })
    }
    bus.emit('LOGIN_SUCCESS')
  }

  async function pwdLogin() {
    const typed = { ...loginForm }
    preloadPage(ORDER_LIST_PAGE)
    try {
      await user.Login(typed)
    } catch (error) {
      // The request function has shown every other failure.
      if (error === TENANT_NOT_FOUND) showToast(errorText(error))
      return
    }
    storage.set(SAVED_USERNAME_KEY, typed.username)
    if (getToken()) await loginSuccess()
    else showToast(t('login.tokenFailed'), { icon: 'error' })
  }

  const handleLogin = () =>
    run(async () => {
      const failure = findFailure(loginChecks, () => ({ ...loginForm, agreed: agreedToTerms.value }))
      if (failure) showToast(failure.text, { icon: 'error' })
      else await pwdLogin()
    })

  return { loginForm, agreedToTerms, loading, handleLogin }
}
