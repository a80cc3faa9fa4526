import { computed, reactive, ref, shallowRef } from 'vue'
import { treeCarEquipment } from '@/api/equipmentApi'
import { useLookup } from '@/composables/useLookup'
import { firstFailure } from '@/domain/checks'
import {
  addCustomEquipment,
  checkUpperNum,
  computeTotalMoney,
  offerEquipment,
  toggleEquipment,
} from '@/domain/handover/equipment'
import { noteNewTotal, type DraftNotes } from '@/domain/handover/draftNotes'
import { discountFits } from '@/domain/handover/pickUpChecks'
import { getDurationDiffs } from '@/domain/handover/pricing'
import type { EquipmentItem, PickUpForm } from '@/domain/handover/types'
import { quietly } from '@/utils/request'

/** The add-ons on offer. Every change that bears on the price goes through here and ends in a new total. */
export function useEquipment(form: PickUpForm, notes: DraftNotes) {
  /** Null until the equipment list has arrived. */
  const equipmentList = shallowRef<EquipmentItem[] | null>(null)
  // It is read again at each show. Nobody has asked for that, so a failure then goes untold.
  const fetchRows = () => treeCarEquipment({}, equipmentList.value ? quietly : {})
  const catalogue = useLookup(fetchRows, { enabled: false })
  const durations = computed(() => getDurationDiffs(form.pickUpTime, form.returnTime))

  /** What was filed and collected stands until the user changes what it rests on; then today's list prices all. */
  const isAsFiled = ref(false)

  const discountError = computed(() =>
    isAsFiled.value ? undefined : firstFailure([discountFits], form)?.text,
  )

  /** For what the user changes. */
  function reprice(changes: Partial<PickUpForm> = {}) {
    isAsFiled.value = false
    Object.assign(form, changes)
    // Until the list has arrived, the lines of a draft are priced as they were taken from it.
    const priceList = equipmentList.value ?? form.pickUpDetails
    Object.assign(form, computeTotalMoney(form, priceList))
  }

  /** For what the user has not done: a moved order, a new price list. */
  function follow(changes: Partial<PickUpForm> = {}) {
    if (isAsFiled.value) return void Object.assign(form, changes)
    const { totalMoney, carId, payDetails } = form
    reprice(changes)
    if (carId) noteNewTotal(notes, totalMoney, form.totalMoney)
    // The order brings the car and the period that makes the price. Until then there was no total to be seen.
    else if (form.totalMoney !== totalMoney) notes.isTotalUnseen = payDetails.length > 0
  }

  /** Answers whether the list has arrived. */
  async function fetchCarEquipmentList() {
    await catalogue.retry()
    if (catalogue.state !== 'ready') return false
    equipmentList.value = offerEquipment(catalogue.rows, form.pickUpDetails)
    follow()
    return true
  }

  function toggle(row: EquipmentItem) {
    reprice({ pickUpDetails: toggleEquipment(form.pickUpDetails, row) })
  }

  function setQuantity(row: EquipmentItem, typed: string) {
    const changed = { ...row, num: checkUpperNum(row, typed) }
    equipmentList.value = (equipmentList.value ?? []).map((other) => (other === row ? changed : other))
    reprice()
  }

  function addItem(typed: Pick<EquipmentItem, 'equipmentName' | 'money'>) {
    const choice = { equipmentList: equipmentList.value ?? [], lines: form.pickUpDetails }
    const added = addCustomEquipment(choice, typed)
    equipmentList.value = added.equipmentList
    reprice({ pickUpDetails: added.lines })
  }

  return reactive({
    equipmentList,
    hasFailed: computed(() => catalogue.state === 'failed'),
    isAsFiled,
    discountError,
    durations,
    fetchCarEquipmentList,
    reprice,
    follow,
    toggle,
    setQuantity,
    addItem,
  })
}
