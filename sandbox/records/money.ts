/*
 * Adds up the money on filed forms, with one row for each operator. Forms that count and pass the
 * query's filters are turned by amountsOf into pairs of statistic and amount, partly from fields
 * that depend on the form type and partly from the payment details. The route adds these pairs to
 * the row of the form's operUserId, which it creates at the first form.
 */
import { SIGNED_IN, type Api } from '../core/api.ts'
import { equals, filterRows, fromDay, untilDay, type Filters } from '../core/filters.ts'
import { ok, refuse } from '../core/reply.ts'
import { holds, MONEY_STATISTICS_MENU } from '../core/roles.ts'
import { FormStatus } from '../forms/family.ts'
import { filedForms, type FiledForm } from './filedForms.ts'

const filters: Filters<FiledForm> = {
  getStartTime: fromDay('createTime'),
  getEndTime: untilDay('createTime'),
  userIds: equals('operUserId'),
  storeIds: equals('storeId'),
}

/** From pay type 1 on. */
const payFields = [
  'cashMoney',
  'qrMoney',
  'ipadMoney',
  'wechatMoney',
  'alipayMoney',
  'debtMoney',
  'koreaMoney',
]

/**
 * Shared by form types 1, 2 and 12. Statistic and field happen to have the same names here; in
 * type 3 they differ.
 */
const handover = { totalMoney: 'totalMoney', discountMoney: 'discountMoney' }

/** By form type: the statistic, and the record's field that goes into it. */
const amountFields: Record<number, Record<string, string>> = {
  1: handover,
  2: handover,
  3: { expenseMoney: 'expenseTotalMoney' },
  4: { reimbursementMoney: 'sumMoney' },
  6: { accidentMoney: 'accidentMoney' },
  8: { fineMoney: 'fineMoney' },
  9: { commissionMoney: 'commissionMoney' },
  12: handover,
}

/**
 * Pay type 1 is at index 0, so 1 gives cashMoney and 7 gives koreaMoney, while 0 or 8 gives
 * undefined, which the route skips. A form type without an entry in amountFields still yields its
 * payments.
 */
function amountsOf(form: FiledForm): [statistic: string | undefined, amount: unknown][] {
  const payments: { payType: number; amount: unknown }[] = Array.isArray(form.payDetails)
    ? form.payDetails
    : []
  const own = Object.entries(amountFields[form.formType] ?? {})
  return [
    ...own.map(([statistic, field]): [string, unknown] => [statistic, form[field]]),
    ...payments.map(({ payType, amount }): [string | undefined, unknown] => [payFields[payType - 1], amount]),
  ]
}

/**
 * Only these two statuses take a form out of the sums; it counts in the others even if it is not
 * settled yet.
 */
const counts = ({ status }: FiledForm) => status !== FormStatus.rejected && status !== FormStatus.reversed

export function moneyStatisticsRoutes(api: Api) {
  // One row for each operator, with only the amounts that they had.
  api.get('/car/order/history/moneyStatisticsOrder', SIGNED_IN, (call) => {
    const { user, tenant } = call
    const isAdmin = holds(user, '*:*:*')
    if (!isAdmin && !user.menuIds.includes(MONEY_STATISTICS_MENU)) refuse('没有该操作权限', 403)
    const rows = new Map<number, Record<string, number>>()
    for (const form of filterRows(filedForms(tenant).filter(counts), filters, call)) {
      const row = rows.get(form.operUserId) ?? { userId: form.operUserId }
      rows.set(form.operUserId, row)
      for (const [statistic, amount] of amountsOf(form)) {
        // An empty or absent amount adds 0. Text is turned into a number first, since + would
        // otherwise join it to the sum.
        if (statistic) row[statistic] = (row[statistic] ?? 0) + Number(amount || 0)
      }
    }
    return ok([...rows.values()])
  })
}
