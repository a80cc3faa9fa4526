import { computed, shallowRef, watch } from 'vue'
import { settlementApi } from '@/api/form/formBaseApi'
import { getInfo } from '@/api/loginApi'
import { getManageTree } from '@/api/userApi'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { useLookup } from '@/composables/useLookup'
import { useRecordLoad } from '@/composables/useRecordLoad'
import {
  applicationChecks,
  blankApplication,
  settableAmount,
  settlementType,
} from '@/domain/claim/settlement'
import type { UserInfo } from '@/domain/user/permissionInfo'
import { toNumber } from '@/domain/values'
import { usePage } from '@/platform/pages'
import { nowText } from '@/utils/clock'

export function useApplication() {
  const { query, setTitle } = usePage()
  const applicant = shallowRef<UserInfo>()
  const { state: walletState, load: loadWallet } = useRecordLoad(
    getInfo,
    ({ user }) => (applicant.value = user),
  )

  const { form, state, submitting } = useSaveForm({
    api: settlementApi,
    idKey: 'id',
    blank: () => blankApplication(nowText(), query.type),
    checks: () => applicationChecks(maxTotalMoney.value),
  })

  const balance = computed(() => applicant.value && settableAmount(applicant.value, form.type))
  const maxTotalMoney = computed((): number => toNumber(balance.value))

  // An edit too starts from today's balance, not from the amount it was saved with.
  watch([state, balance], () => {
    if (state.value === 'ready' && balance.value !== undefined) form.totalMoney = balance.value
  })

  const openedType = settlementType(query.type)
  if (openedType) setTitle(openedType.title())
  rememberReturnRoute({ type: 'redirectTo', url: '/pages/mine/purse' })
  void loadWallet()

  return {
    form,
    title: computed(() => settlementType(form.type)?.title()),
    maxTotalMoney,
    submitting,
    payees: useLookup(getManageTree),
    walletState,
    loadWallet,
  }
}
