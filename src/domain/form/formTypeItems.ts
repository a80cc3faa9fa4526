import { t, tr } from '@/locales'
import type { RoutePath } from '@/pageTable'
import { FORM_KINDS, formRoute, type ListedKind } from './kinds'

export interface FormTypeItem {
  /** The `FormType` number. */
  value: number
  /** Its name in a filter. */
  label: () => string
  /** Its name on a card and over a page. */
  title: () => string
  color: string
  /** The detail route. */
  path?: RoutePath
}

const item = (kind: ListedKind, color: string, title: () => string, label = title): FormTypeItem => ({
  value: FORM_KINDS[kind].type,
  label,
  title,
  color,
  path: formRoute(kind, 'detail'),
})

const anyKind: FormTypeItem = {
  value: 0,
  label: () => tr('全部'),
  title: () => tr('表单记录'),
  color: '#64748b',
}

// prettier-ignore
export const selectItems: readonly FormTypeItem[] = [
  anyKind,
  item('getCar', '#10b981', () => tr('取车登记'), () => t('page.title.up_car')),
  item('returnCar', '#3b82f6', () => tr('还车登记'), () => t('page.title.return_car')),
  item('expense', '#f59e0b', () => tr('日常经营报销'), () => t('page.title.expense')),
  item('reimbursement', '#8b5cf6', () => tr('个人报销')),
  item('inspection', '#06b6d4', () => tr('车辆巡检'), () => t('page.title.inspection')),
  item('accident', '#ef4444', () => tr('事故登记'), () => t('page.title.accident')),
  item('parking', '#6366f1', () => tr('车辆停放'), () => t('page.title.parking')),
  item('fine', '#f97316', () => tr('罚单登记'), () => t('page.title.ticket')),
  item('commission', '#14b8a6', () => tr('个人提成上报'), () => t('page.title.commission')),
  item('maintenance', '#a855f7', () => tr('车辆修理'), () => t('page.title.maintenance')),
  item('change', '#0ea5e9', () => tr('换车登记')),
  item('voucher', '#22c55e', () => tr('收款单据')),
  item('refund', '#15803d', () => tr('退款单据')),
  item('accMaintenance', '#dc2626', () => tr('事故修车')),
]

/** A type that the app does not know gets a general title and no detail route. */
export const formTypeItem = (formType: unknown) =>
  selectItems.find(({ value }) => value === Number(formType)) ?? anyKind
