import { computed, watch } from 'vue'
import { listSettlement, settlementApi } from '@/api/form/formBaseApi'
import { getInfo } from '@/api/loginApi'
import { getManageTree } from '@/api/userApi'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { useLookup } from '@/composables/useLookup'
import { useRecordLoad } from '@/composables/useRecordLoad'
import {
  applicationChecks,
  blankApplication,
  restOf,
  settableAmount,
  settlementType,
  sumApplied,
  underReview,
} from '@/domain/claim/settlement'
import { formatYen } from '@/domain/format'
import { isBlank, toNumber, toText } from '@/domain/values'
import { fillIn, spaced, tr } from '@/locales'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { orIfRefused } from '@/utils/request'

export function useApplication() {
  const { query, setTitle } = usePage()
  const { userId } = useUserStore()
  const wallet = useRecordLoad(async () => {
    const query = { userIds: [userId], statuses: underReview, pageNum: 1, pageSize: 50 }
    const reads = [getInfo(), orIfRefused(listSettlement(query), undefined)] as const
    const [{ user }, pending] = await Promise.all(reads)
    return { user, applications: pending?.rows }
  })
  const user = computed(() => wallet.record.value?.user)

  const { form, isEdit, submitting } = useSaveForm({
    api: settlementApi,
    idKey: 'id',
    blank: () => blankApplication(query.type),
    checks: () => applicationChecks(maxTotalMoney.value),
    clockField: 'createTime',
  })

  const balance = computed(() => user.value && settableAmount(user.value, form.type))
  /** Of that balance, besides; undefined where the user may not read it. */
  const applied = computed(() => {
    const { user, applications } = wallet.record.value ?? {}
    return user && applications && sumApplied(applications, user, form)
  })
  /** Undefined for somebody else's application, whose balance only the server knows. */
  const maxTotalMoney = computed((): number | undefined => {
    const isOthers = !isBlank(form.operUserId) && toText(form.operUserId) !== toText(user.value?.userId)
    return isOthers ? undefined : restOf(toNumber(balance.value), toNumber(applied.value))
  })

  watch(balance, (amount) => {
    if (isEdit.value || amount === undefined) return
    form.totalMoney = applied.value === undefined ? null : maxTotalMoney.value
  })

  const balanceText = computed(() => {
    const [rest, others] = [maxTotalMoney.value, applied.value]
    if (rest === undefined) return undefined
    const texts = [
      rest > 0 && spaced(tr('可结算金额：'), formatYen(rest)),
      others === undefined && tr('无法确认已申请的金额'),
      !!others && fillIn(tr('已申请 {amount}'), { amount: formatYen(others) }),
    ]
    return texts.filter(Boolean).join(' · ')
  })

  const openedType = settlementType(query.type)
  if (openedType) setTitle(openedType.title())
  rememberReturnRoute({ type: 'redirectTo', url: '/pages/mine/purse' })
  void wallet.load()

  return {
    form,
    title: computed(() => settlementType(form.type)?.title()),
    maxTotalMoney,
    balanceText,
    submitting,
    payees: useLookup(getManageTree),
    walletState: wallet.state,
    loadWallet: wallet.load,
  }
}
