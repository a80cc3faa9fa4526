/*
 * Prepares and checks what goes into a new group chat: order candidates from search rows, a group
 * name built from the order number, a keyword filter for staff, and the checks on the finished
 * form. The checks read `orderVerified`, but nothing here sets it, so the form's owner has to keep
 * it in step with `orderId`.
 */
import { required, type Check } from '@/domain/checks'
import type { Id } from '@/domain/values'
import { spaced, tr } from '@/locales'
import { holdsKeyword } from '../keyword'
import { personName, type ImContact } from '../people'
import { textOf } from '../wire'

export const SHORTEST_ORDER_SEARCH = 5

export interface OrderCandidate {
  orderId: string
  customerName: string
  contact: string
}

type OrderRow = Partial<Record<'orderId' | 'customerName' | 'customerContact' | 'phone' | 'email', unknown>>

/** One for each order number, from the first row that has it. */
export function normalizeGroupOrderCandidates(rows: readonly OrderRow[]): OrderCandidate[] {
  const candidates = rows.map((row) => ({
    orderId: textOf(row.orderId).trim(),
    customerName: textOf(row.customerName),
    contact: textOf(row.customerContact) || textOf(row.phone) || textOf(row.email),
  }))
  // `===` compares objects, so a later row with the same order number drops out even if it has a
  // contact that the first one lacks. Rows A1, A1, B2 give two candidates, and a row without an
  // order number gives none.
  return candidates.filter(
    (one) => one.orderId && one === candidates.find(({ orderId }) => orderId === one.orderId),
  )
}

export const buildGroupNameByOrderId = (orderId: string) => spaced(orderId.trim(), tr('群聊')).trim()

export const staffRole = (person: ImContact) => textOf(person.roleName) || textOf(person.deptName)

export const searchStaff = (staff: readonly ImContact[], keyword: string) =>
  staff.filter((person) => holdsKeyword([personName(person), staffRole(person)], keyword.trim()))

/** The new-group form as it is checked and sent, with its texts trimmed. */
export interface NewGroup {
  name: string
  memberIds: Id[]
  orderId: string
  orderVerified: boolean
}

export const newGroupChecks: Check<NewGroup>[] = [
  required('name', () => tr('请输入群聊名称')),
  required('memberIds', () => tr('请至少选择一名成员')),
  {
    // The order is optional: an empty `orderId` passes. This relies on the trimmed text, as a lone
    // space would count as an order.
    fails: (group) => group.orderId !== '' && !group.orderVerified,
    text: () => tr('请先搜索并确认订单'),
    anchor: 'orderId',
  },
]
