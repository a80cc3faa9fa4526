import { listTreeCommission } from '@/api/form/commissionApi'
import { listTreeExpense } from '@/api/form/expenseApi'
import { listTreeUp } from '@/api/form/pickUpFormApi'
import { listTreeReimbursement } from '@/api/form/reimbursementApi'
import { listTreeReturn } from '@/api/form/returnFormApi'
import {
  cashEntries,
  entryOf,
  type RegistrationEntry,
  type RegistrationSource,
} from '@/domain/claim/registration'
import { reimbursementTotal } from '@/domain/claim/reimbursement'
import { FormStatus } from '@/domain/form/record'
import { tr } from '@/locales'
import type { PageResult } from '@/utils/request'

export interface Source {
  key: RegistrationSource
  title: () => string
  /** A daily expense belongs to no order. */
  orderLabel?: () => string
  moneyLabel: () => string
  fetchEntries: () => Promise<ApprovedPage>
}

/** The server gives its first page only: `count` records of `total`. */
export interface ApprovedPage {
  entries: RegistrationEntry[]
  count: number
  total: number
}

/** A refused list fails its section: taken for an empty one, it would leave its records out of the totals. */
function approvedEntries<Row>(
  list: (query: object) => Promise<PageResult<Row>>,
  toEntries: (row: Row) => RegistrationEntry | RegistrationEntry[],
) {
  return async (): Promise<ApprovedPage> => {
    const { rows, total } = await list({ status: FormStatus.approved })
    return { entries: rows.flatMap(toEntries), count: rows.length, total }
  }
}

export const sources: Source[] = [
  {
    key: 'pickUp',
    title: () => tr('取车登记'),
    orderLabel: () => tr('取车单号：'),
    moneyLabel: () => tr('结算金额：'),
    fetchEntries: approvedEntries(listTreeUp, cashEntries),
  },
  {
    key: 'return',
    title: () => tr('还车登记'),
    orderLabel: () => tr('还车单号：'),
    moneyLabel: () => tr('结算金额：'),
    fetchEntries: approvedEntries(listTreeReturn, cashEntries),
  },
  {
    key: 'commission',
    title: () => tr('个人提成'),
    orderLabel: () => tr('提成单号：'),
    moneyLabel: () => tr('提成金额：'),
    fetchEntries: approvedEntries(listTreeCommission, (row) => entryOf(row, row.commissionMoney)),
  },
  {
    key: 'expense',
    title: () => tr('日常报销'),
    moneyLabel: () => tr('报销金额：'),
    fetchEntries: approvedEntries(listTreeExpense, (row) => entryOf(row, row.expenseTotalMoney)),
  },
  {
    key: 'reimbursement',
    title: () => tr('订单报销'),
    orderLabel: () => tr('报销单号：'),
    moneyLabel: () => tr('报销金额：'),
    fetchEntries: approvedEntries(listTreeReimbursement, (row) => entryOf(row, reimbursementTotal(row))),
  },
]
