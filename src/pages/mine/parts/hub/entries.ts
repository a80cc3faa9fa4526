import {
  Activity,
  ArrowLeftRight,
  BadgeJapaneseYen,
  BanknoteArrowDown,
  Boxes,
  CarFront,
  ChartColumn,
  ChartPie,
  CircleCheckBig,
  ClipboardCheck,
  ClipboardList,
  CreditCard,
  FilePenLine,
  Hammer,
  HandCoins,
  KeyRound,
  QrCode,
  ReceiptJapaneseYen,
  ShieldCheck,
  SquareParking,
  TicketX,
  TriangleAlert,
  UsersRound,
  Wallet,
  Wrench,
} from '@lucide/vue'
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
  link(() => tr('完成订单'), CircleCheckBig, listsOrders, '/pages/order/history/index'),
  link(() => tr('我的钱包'), Wallet, hasWallet, '/pages/mine/purse'),
]

export const toolEntries = [
  link(() => tr('订单管理'), ClipboardList, listsOrders, '/pages/mine/order/index'),
  link(() => tr('ERP系统'), Boxes, 'erp.home', '/pages/erp/index'),
  link(() => tr('动态数据'), Activity, 'form.record.dynamic', `${RECORD_CENTRE}?type=dynamic`),
  link(() => tr('填写记录'), FilePenLine, 'form.record.my', `${RECORD_CENTRE}?type=my`),
  link(() => tr('表单统计'), ChartPie, 'form.record.statistics', '/pages/form/statistics'),
  link(() => tr('日常报销'), ReceiptJapaneseYen, 'form.expense.add', formRoute('expense')),
  link(() => tr('审核中心'), ShieldCheck, 'form.record.check', '/pages/form/record/check'),
  link(() => tr('车辆统计'), ChartColumn, 'car.statistics', '/pages/mine/car/statistics'),
  link(() => tr('客户分析'), UsersRound, 'customer.statistics', '/pages/mine/customer/statistics'),
  link(() => tr('支付记录'), CreditCard, 'payment.logs', '/pages/order/payLogs'),
]

export const promotionEntry = (open: () => unknown): Entry => ({
  label: () => tr('下载客户端'),
  icon: QrCode,
  isShown: () => can('app:promotion:current'),
  open,
})

const records = (kind: ListedKind, label: () => string, icon: Component) =>
  link(label, icon, formAction(kind, 'list'), buildRoute(RECORD_CENTRE, { form_type: FORM_KINDS[kind].type }))

export const formEntries = [
  records('getCar', () => tr('取车登记'), KeyRound),
  records('returnCar', () => tr('还车登记'), CarFront),
  records('expense', () => tr('日常报销'), ReceiptJapaneseYen),
  records('reimbursement', () => tr('个人报销'), HandCoins),
  records('inspection', () => tr('车辆巡检'), ClipboardCheck),
  records('accident', () => tr('事故登记'), TriangleAlert),
  records('parking', () => tr('车辆停放'), SquareParking),
  records('fine', () => tr('罚单登记'), TicketX),
  records('commission', () => tr('个人提成'), BadgeJapaneseYen),
  records('maintenance', () => tr('车辆修理'), Wrench),
  records('change', () => tr('换车登记'), ArrowLeftRight),
  records('refund', () => tr('退款单据'), BanknoteArrowDown),
  records('accMaintenance', () => tr('事故修车'), Hammer),
]

export const allowedEntries = (entries: Entry[]) => entries.filter(({ isShown }) => isShown())
