import { filled, required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { t, tr } from '@/locales'
import { isYes, unanswered, type Answer } from './answers'

export const inspectionItems = [
  { field: 'engineOil', label: () => tr('机油(油)') },
  { field: 'brakeFluid', label: () => tr('刹车油(ブレーキフルード)') },
  { field: 'coolant', label: () => tr('冷却液(クーラント液です)') },
  { field: 'wiperWater', label: () => tr('雨刮器水(ワイパー水)') },
  { field: 'carLight', label: () => tr('周围的灯電気回リ') },
  { field: 'tire', label: () => tr('轮胎+轮胎气压(タイヤ・空気圧)') },
  { field: 'brake', label: () => tr('刹车(ブレーキ)') },
  { field: 'airConditioning', label: () => tr('空调(空調)') },
  { field: 'airConditioningFilter', label: () => tr('空调滤芯(エアコンフィルター)') },
  { field: 'interiorOdor', label: () => tr('车内异味检查(車内のにおい確認)') },
  { field: 'wiperRubber', label: () => tr('雨刷胶皮(フイパ-の ゴム)') },
  { field: 'transmissionOil', label: () => tr('变速箱油(ミッションオイル)') },
  { field: 'belt', label: () => tr('皮带(ベルトです)') },
  { field: 'battery', label: () => tr('电瓶(バッテリー)') },
] as const

type InspectionItem = (typeof inspectionItems)[number]['field']

export interface InspectionForm extends FormRecord, Record<InspectionItem, Answer> {
  /** Somebody has to see to the car. */
  needArtificial: Answer
  /** What they have to see to. */
  labourInspection: string | null
  /** The car stops taking orders. */
  needPause: Answer
  local: null
}

export const blankInspection = (): InspectionForm => ({
  id: null,
  carId: null,
  carNumber: null,
  ...unanswered(inspectionItems),
  needArtificial: null,
  labourInspection: null,
  needPause: null,
  remark: null,
  local: null,
})

export const inspectionChecks: Check<InspectionForm>[] = [
  filled('carId', () => t('tip_message.error.select_car_number')),
  required('needArtificial', () => t('inspection.toast_need_msg')),
  {
    fails: (form) => isYes(form.needArtificial) && !form.labourInspection?.trim(),
    text: () => t('inspection.toast_need_content'),
    anchor: 'labourInspection',
  },
  required('needPause', () => t('inspection.toast_pause')),
]
