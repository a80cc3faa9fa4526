import { watchEffect } from 'vue'
import { changeFormApi } from '@/api/form/changeFormApi'
import { defineContext } from '@/composables/defineContext'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { draftKey } from '@/domain/form/draft'
import { carFromQuery } from '@/domain/form/seed'
import {
  blankChange,
  buildChangeBody,
  getChangeTotal,
  packChangeDraft,
  reopenChange,
  unpackChangeDraft,
  type ChangeEntry,
} from '@/domain/handover/change'
import { changeChecks } from '@/domain/handover/changeChecks'

function createChange() {
  const { form, filed } = useSaveForm<ChangeEntry>({
    api: changeFormApi,
    idKey: 'change_id',
    blank: blankChange,
    seed: carFromQuery,
    onLoaded: (record) => Object.assign(record, reopenChange(record)),
    draft: {
      key: (form) => draftKey('change', form.carId || form.orderId),
      pack: packChangeDraft,
      unpack: unpackChangeDraft,
    },
    checks: changeChecks,
    payload: buildChangeBody,
    clockField: 'changeTime',
  })

  watchEffect(() => {
    const total = getChangeTotal(form, filed.value)
    // Read as well as written: a loaded record or a draft brings a total of its own.
    if (form.totalMoney !== total) form.totalMoney = total
  })

  return { form, filed }
}

export const [provideChange, useChange] = defineContext('change-of-car', createChange)
