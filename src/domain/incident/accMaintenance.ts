/*
 * Defines the maintenance form, its empty state and the checks it must pass. A new form names the
 * given user as operator; the car, both photo lists and both times start empty and are what the
 * checks ask for.
 */
import { required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { carCheck } from './carCheck'

/** The server keeps it among the repairs: only the fields it fills tell the two apart. */
export interface AccMaintenanceForm extends FormRecord {
  fixBeforePhoto: string[]
  fixBeforeTime: string | null
  fixAfterPhoto: string[]
  fixAfterTime: string | null
  operUserId: Id
}

export const blankAccMaintenance = (user: { userId: Id; nick: string }): AccMaintenanceForm => ({
  id: null,
  carId: null,
  carNumber: null,
  fixBeforePhoto: [],
  fixBeforeTime: null,
  fixAfterPhoto: [],
  fixAfterTime: null,
  operUserId: user.userId,
  nickName: user.nick,
})

/**
 * The order follows the job: the car, then the state before the repair, then the state after it.
 */
export const accMaintenanceChecks: Check<AccMaintenanceForm>[] = [
  carCheck,
  required('fixBeforePhoto', () => tr('上传修理前照片')),
  required('fixBeforeTime', () => tr('选择修理时间')),
  required('fixAfterPhoto', () => tr('上传修理完成照片')),
  required('fixAfterTime', () => tr('选择修理完成时间')),
]
