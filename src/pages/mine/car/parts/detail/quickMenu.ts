import * as lucide from '@lucide/vue'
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
    icon: lucide.FolderClock,
    auth: 'car.view',
    open: () => tab.navigateTo(buildRoute('/pages/mine/car/archives', { car_id: id })),
  }
  const entries = [
    archive,
    form('parking', () => tr('车辆停放'), lucide.SquareParking),
    form('change', () => tr('换车登记'), lucide.ArrowLeftRight),
    form('accident', () => tr('事故登记'), lucide.TriangleAlert),
    form('fine', () => tr('罚单登记'), lucide.TicketX),
    form('condition', () => tr('车辆详情'), lucide.Gauge),
    form('inspection', () => tr('车辆检查'), lucide.ClipboardCheck),
    form('maintenance', () => tr('车辆修理'), lucide.Wrench),
    form('commission', () => tr('个人提成'), lucide.BadgeJapaneseYen),
    form('reimbursement', () => tr('个人报销'), lucide.HandCoins),
    form('expense', () => tr('日常报销'), lucide.ReceiptJapaneseYen),
    form('voucher', () => tr('收款单据'), lucide.Banknote, 'list'),
    form('used', () => tr('二手车'), lucide.Tag),
    form('accMaintenance', () => tr('事故修车'), lucide.Hammer),
  ]
  return filterByPermission(entries, 'auth')
}
