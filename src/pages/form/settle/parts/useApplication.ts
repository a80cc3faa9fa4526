import { computed, watch } from 'vue'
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
import { formatYen } from '@/domain/format'
import { isBlank, toNumber, toText } from '@/domain/values'
import { spaced, tr } from '@/locales'
import { usePage } from '@/platform/pages'

export function useApplication() {
  const { query, setTitle } = usePage()
  const { record: wallet, state: walletState, load: loadWallet } = useRecordLoad(getInfo)
  const user = computed(() => wallet.value?.user)

  const { form, filed, isEdit, submitting } = useSaveForm({
    api: settlementApi,
    idKey: 'id',
    blank: () => blankApplication(query.type),
    checks: () => applicationChecks(isAmountFiled() ? undefined : maxTotalMoney.value),
    clockField: 'createTime',
  })

  /** It has been asked for already, and the balance may have moved since. */
  const isAmountFiled = (): boolean =>
    isEdit.value && toText(form.totalMoney) === toText(filed.value?.totalMoney)

  const balance = computed(() => user.value && settableAmount(user.value, form.type))
  /** Undefined for somebody else's application, whose balance only the server knows. */
  const maxTotalMoney = computed((): number | undefined => {
    const isOthers = !isBlank(form.operUserId) && toText(form.operUserId) !== toText(user.value?.userId)
    return isOthers ? undefined : toNumber(balance.value)
  })

  watch(balance, (amount) => {
    if (!isEdit.value && amount !== undefined) form.totalMoney = amount
  })

  const openedType = settlementType(query.type)
  if (openedType) setTitle(openedType.title())
  rememberReturnRoute({ type: 'redirectTo', url: '/pages/mine/purse' })
  void loadWallet()

  return {
    form,
    title: computed(() => settlementType(form.type)?.title()),
    maxTotalMoney,
    balanceText: computed(() =>
      toNumber(maxTotalMoney.value) > 0
        ? spaced(tr('可结算金额：'), formatYen(maxTotalMoney.value))
        : undefined,
    ),
    submitting,
    payees: useLookup(getManageTree),
    walletState,
    loadWallet,
  }
}
