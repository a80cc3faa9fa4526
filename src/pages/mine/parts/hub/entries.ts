import * as lucide from '@lucide/vue'
import type { Component } from 'vue'
import { FORM_KINDS, formAction, formRoute, type ListedKind } from '@/domain/form/kinds'
import type { Action } from '@/domain/permission/actions'
import { tr } from '@/locales'
import type { RouteUrl } from '@/pageTable'
import { buildRoute } from '@/platform/pages'
import { can } from '@/utils/permission'
import { tab } from '@/utils/tab'

export interface Entry {
  label: () => string
  icon: Component
  isShown: () => boolean
  open: () => unknown
}

const RECORD_CENTRE = '/pages/form/record/index'

/** `access` is a permission action, or a test of several. */
const link = (
  label: () => string,
  icon: Component,
  access: Action | (() => boolean),
  url: RouteUrl,
): Entry => ({
  label,
  icon,
  isShown: typeof access === 'string' ? () => can(access) : access,
  open: () => tab.navigateTo(url),
})

/** Such a user meets orders only in their conversations. */
const isOrderChatReadOnly = () => can('order.view') && can('message.view') && !can('order.operate')
const listsOrders = () => can('order.view') && !isOrderChatReadOnly()
const hasWallet = () => can('form.settlement.list') || can('form.settlement.add')

export const shortcutEntries = [
  link(() => tr('完成订单'), lucide.CircleCheckBig, listsOrders, '/pages/order/history/index'),
  link(() => tr('我的钱包'), lucide.Wallet, hasWallet, '/pages/mine/purse'),
]

export const toolEntries = [
  link(() => tr('订单管理'), lucide.ClipboardList, listsOrders, '/pages/mine/order/index'),
  link(() => tr('ERP系统'), lucide.Boxes, 'erp.home', '/pages/erp/index'),
  link(() => tr('动态数据'), lucide.Activity, 'form.record.dynamic', `${RECORD_CENTRE}?type=dynamic`),
  link(() => tr('填写记录'), lucide.FilePenLine, 'form.record.my', `${RECORD_CENTRE}?type=my`),
  link(() => tr('表单统计'), lucide.ChartPie, 'form.record.statistics', '/pages/form/statistics'),
  link(() => tr('日常报销'), lucide.ReceiptJapaneseYen, 'form.expense.add', formRoute('expense')),
  link(() => tr('审核中心'), lucide.ShieldCheck, 'form.record.check', '/pages/form/record/check'),
  link(() => tr('车辆统计'), lucide.ChartColumn, 'car.statistics', '/pages/mine/car/statistics'),
  link(() => tr('客户分析'), lucide.UsersRound, 'customer.statistics', '/pages/mine/customer/statistics'),
  link(() => tr('支付记录'), lucide.CreditCard, 'payment.logs', '/pages/order/payLogs'),
]

export const promotionEntry = (open: () => unknown): Entry => ({
  label: () => tr('下载客户端'),
  icon: lucide.QrCode,
  isShown: () => can('app:promotion:current'),
  open,
})

const records = (kind: ListedKind, label: () => string, icon: Component) =>
  link(label, icon, formAction(kind, 'list'), buildRoute(RECORD_CENTRE, { form_type: FORM_KINDS[kind].type }))

export const formEntries = [
  records('getCar', () => tr('取车登记'), lucide.KeyRound),
  records('returnCar', () => tr('还车登记'), lucide.CarFront),
  records('expense', () => tr('日常报销'), lucide.ReceiptJapaneseYen),
  records('reimbursement', () => tr('个人报销'), lucide.HandCoins),
  records('inspection', () => tr('车辆巡检'), lucide.ClipboardCheck),
  records('accident', () => tr('事故登记'), lucide.TriangleAlert),
  records('parking', () => tr('车辆停放'), lucide.SquareParking),
  records('fine', () => tr('罚单登记'), lucide.TicketX),
  records('commission', () => tr('个人提成'), lucide.BadgeJapaneseYen),
  records('maintenance', () => tr('车辆修理'), lucide.Wrench),
  records('change', () => tr('换车登记'), lucide.ArrowLeftRight),
  records('refund', () => tr('退款单据'), lucide.BanknoteArrowDown),
  records('accMaintenance', () => tr('事故修车'), lucide.Hammer),
]

export const allowedEntries = (entries: Entry[]) => entries.filter(({ isShown }) => isShown())
