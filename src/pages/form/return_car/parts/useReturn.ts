import { computed, reactive, ref, shallowRef, watchEffect, type Ref } from 'vue'
import { etcListTree } from '@/api/etcCardApi'
import { listChange } from '@/api/form/changeFormApi'
import { defineContext } from '@/composables/defineContext'
import { useLookup } from '@/composables/useLookup'
import { firstFailure } from '@/domain/checks'
import { blankDraftNotes, type DraftNotes } from '@/domain/handover/draftNotes'
import { autoPaySplit } from '@/domain/handover/paySplit'
import { discountFits } from '@/domain/handover/returnChecks'
import { ARREARS_ITEM, findFee, priceReturn, sumArrears } from '@/domain/handover/returnCar'
import type { ChangeForm, PickUpForm, ReturnForm } from '@/domain/handover/types'
import type { RentalOrder } from '@/domain/order/record'
import { toNumber } from '@/domain/values'

interface ReturnState {
  notes?: DraftNotes
  /** The record under correction, as it was filed. */
  filed?: Readonly<Ref<ReturnForm | null>>
}

function createReturn(form: ReturnForm, { notes = reactive(blankDraftNotes()), filed }: ReturnState) {
  const orderDetail = shallowRef<RentalOrder | null>(null)
  /** Null only once the server has said that there is none. */
  const upDetail = shallowRef<PickUpForm | null>()
  const changeList = shallowRef<ChangeForm[]>([])
  const etcCards = useLookup(etcListTree)
  /** The debts of the earlier handovers; null while none of those is known. */
  const recycleMoney = ref<number | null>(null)

  async function fetchChange(orderId: string) {
    changeList.value = (await listChange({ orderId })).rows
  }

  /** Sums the debts only after both reads: a part of them would be told as a new total. Rejects when one has failed. */
  async function fetchEarlierHandovers(orderId: string, pickUp: Promise<PickUpForm | null | undefined>) {
    const loads = [fetchChange(orderId), pickUp.then((record) => void (upDetail.value = record ?? null))]
    const outcomes = await Promise.allSettled(loads)
    const found = sumArrears([upDetail.value ?? [], changeList.value].flat())
    const isPartial = outcomes.some(({ status }) => status === 'rejected')
    // A part of the debts must not replace more that has been collected already.
    const collected = toNumber(findFee(form.returnDetails, ARREARS_ITEM)?.projectMoney)
    recycleMoney.value = isPartial && found !== null ? Math.max(found, collected) : found
    await Promise.all(loads)
  }

  watchEffect(() => void Object.assign(form, priceReturn(form, filed?.value)))
  const discountError = computed(() => firstFailure([discountFits], form, filed?.value)?.text)

  return {
    form,
    notes,
    discountError,
    payRules: autoPaySplit({ zeroIsEmpty: true, isFiled: !!filed }),
    orderDetail,
    upDetail,
    changeList,
    etcCards,
    recycleMoney,
    fetchEarlierHandovers,
  }
}

/** What the new and the edit page share with their sections. */
export const [provideReturn, useReturn] = defineContext('return', createReturn)
