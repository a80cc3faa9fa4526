import { required, requiredTime, type Check } from '@/domain/checks'
import { toPhotoList } from '@/domain/form/normalize'
import type { FormRecord } from '@/domain/form/record'
import type { Amount } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import type { Answer } from './answers'
import { carCheck } from './carCheck'

export interface MaintenanceForm extends FormRecord {
  maintenanceTime: string | null
  kilometrage: number | string | null
  carRepairShop: string | null
  repairDetail: string | null
  repairPhoto: string[]
  repairMoney: Amount
  /** The car can go on taking orders. */
  isTaking: Answer
}

export const blankMaintenance = (): MaintenanceForm => ({
  id: null,
  carId: null,
  carNumber: null,
  maintenanceTime: null,
  kilometrage: null,
  carRepairShop: null,
  repairDetail: null,
  repairPhoto: [],
  repairMoney: null,
  isTaking: null,
  remark: null,
})

/** `formRecordNormaliser` does not know `repairPhoto` as a list. */
export function shapeMaintenance(record: MaintenanceForm) {
  record.repairPhoto = toPhotoList(record.repairPhoto)
}

export const maintenanceChecks: Check<MaintenanceForm>[] = [
  carCheck,
  requiredTime('maintenanceTime', () => fillIn(tr('请选择{label}'), { label: tr('修理日') })),
  required('repairDetail', () => tr('请输入修理内容')),
  required('repairMoney', () => tr('请输入修理费用')),
  required('isTaking', () => fillIn(tr('请选择{label}'), { label: tr('引き続き注文を受け取れるかどうか') })),
]
