import {
  ArrowLeftRight,
  BadgeJapaneseYen,
  Banknote,
  ClipboardCheck,
  FolderClock,
  Gauge,
  Hammer,
  HandCoins,
  ReceiptJapaneseYen,
  SquareParking,
  Tag,
  TicketX,
  TriangleAlert,
  Wrench,
} from '@lucide/vue'
import type { Component } from 'vue'
import type { Car } from '@/domain/car/record'
import { formAction, formRoute, type FormKindKey, type FormOperation } from '@/domain/form/kinds'
import { tr } from '@/locales'
import { buildRoute } from '@/platform/pages'
import { filterByPermission } from '@/utils/permission'
import { tab } from '@/utils/tab'

/** The pages about this car that the user may open. */
export function quickMenu({ id, carNumber }: Car) {
  const form = (kind: FormKindKey, label: () => string, icon: Component, right: FormOperation = 'add') => ({
    label,
    icon,
    auth: formAction(kind, right),
    open: () => tab.navigateTo(buildRoute(formRoute(kind), { car_id: id, car_number: carNumber })),
  })
  const archive = {
    label: () => tr('车辆使用档案'),
    icon: FolderClock,
    auth: 'car.view',
    open: () => tab.navigateTo(buildRoute('/pages/mine/car/archives', { car_id: id })),
  }
  const entries = [
    archive,
    form('parking', () => tr('车辆停放'), SquareParking),
    form('change', () => tr('换车登记'), ArrowLeftRight),
    form('accident', () => tr('事故登记'), TriangleAlert),
    form('fine', () => tr('罚单登记'), TicketX),
    form('condition', () => tr('车辆详情'), Gauge),
    form('inspection', () => tr('车辆检查'), ClipboardCheck),
    form('maintenance', () => tr('车辆修理'), Wrench),
    form('commission', () => tr('个人提成'), BadgeJapaneseYen),
    form('reimbursement', () => tr('个人报销'), HandCoins),
    form('expense', () => tr('日常报销'), ReceiptJapaneseYen),
    form('voucher', () => tr('收款单据'), Banknote, 'list'),
    form('used', () => tr('二手车'), Tag),
    form('accMaintenance', () => tr('事故修车'), Hammer),
  ]
  return filterByPermission(entries, 'auth')
}
