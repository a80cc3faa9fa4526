import { ref, shallowRef, watchEffect } from 'vue'
import { etcListTree } from '@/api/etcCardApi'
import { listChange } from '@/api/form/changeFormApi'
import { defineContext } from '@/composables/defineContext'
import { priceReturn, sumArrears } from '@/domain/handover/returnCar'
import type { ChangeForm, EtcCardRow, PickUpForm, ReturnForm } from '@/domain/handover/types'
import type { RentalOrder } from '@/domain/order/record'
import { tr } from '@/locales'
import { Toast } from '@/utils/pageApi'

function createReturn(form: ReturnForm) {
  const orderDetail = shallowRef<RentalOrder | null>(null)
  const upDetail = shallowRef<PickUpForm | null>(null)
  const changeList = shallowRef<ChangeForm[]>([])
  const etcCards = shallowRef<EtcCardRow[]>([])
  /** The debts of the earlier handovers; null while none of those is known. */
  const recycleMoney = ref<number | null>(null)

  async function fetchEtcList() {
    etcCards.value = (await etcListTree()).rows
  }

  async function fetchChange() {
    changeList.value = (await listChange({ orderId: form.orderId })).rows
  }

  /** Only after both loads have ended: a passing half of the sum could cost the form its discount. */
  function countArrears() {
    recycleMoney.value = sumArrears([upDetail.value ?? [], changeList.value].flat())
  }

  watchEffect(() => {
    const { amounts, isDiscountRefused } = priceReturn(form)
    Object.assign(form, amounts)
    if (isDiscountRefused) Toast(tr('申请金额不能超过总金额'))
  })

  return {
    form,
    orderDetail,
    upDetail,
    changeList,
    etcCards,
    recycleMoney,
    fetchEtcList,
    fetchChange,
    countArrears,
  }
}

/** What the new and the edit page share with their sections. */
export const [provideReturn, useReturn] = defineContext('return', createReturn)
