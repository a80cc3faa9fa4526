import { required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { totalOf } from '@/domain/form/total'
import { joinPerKey, sumOf, toText, type Amount } from '@/domain/values'
import { tr } from '@/locales'

export interface ExpenseLine {
  /** In the language of the page that saved it. */
  label: string
  expenseType: number
  content: string | null
  expenseMoney: Amount
}

export interface ExpenseForm extends FormRecord {
  /** One line for each ticked head, in the order ticked. */
  expenseDetails: ExpenseLine[]
  expenseTotalMoney: number
  expensePhoto: string[]
  expenseDate?: string | null
}

export const blankExpense = (now: string): ExpenseForm => ({
  id: null,
  carId: null,
  carNumber: null,
  expenseDetails: [],
  expenseTotalMoney: 0,
  expensePhoto: [],
  createTime: now,
  expenseDate: null,
  remark: null,
})

/** The heads of expense (the categories that a claim ticks), each as an empty line. */
export const expenseItems = (): ExpenseLine[] =>
  [tr('公务车费报销'), tr('清洁物品类'), tr('日常缴费类'), tr('汽车维修类'), tr('其他')].map(
    (label, index) => ({ label, expenseType: index + 1, content: '', expenseMoney: '' }),
  )

/** Two lines of one head as one, with what both of them claim. */
const joinLines = (earlier: ExpenseLine, line: ExpenseLine): ExpenseLine => ({
  ...line,
  content: [earlier.content, line.content].filter(Boolean).join('、'),
  expenseMoney: toText(sumOf([earlier, line], ({ expenseMoney }) => expenseMoney)),
})

/** The lines of a record or a draft as the form holds them: each head once, labelled in the present language. */
export function normalizeExpenseLines(lines: readonly ExpenseLine[]): ExpenseLine[] {
  const heads = expenseItems()
  const relabelled = lines.map((line) => {
    const expenseType = Number(line.expenseType)
    return { ...line, expenseType, label: heads[expenseType - 1]?.label ?? line.label }
  })
  return joinPerKey(relabelled, ({ expenseType }) => toText(expenseType), joinLines)
}

export const expenseTotal = totalOf<ExpenseForm>('expenseTotalMoney', ({ expenseDetails }) =>
  sumOf(expenseDetails, (line) => line.expenseMoney),
)

export const expenseChecks: Check<ExpenseForm>[] = [
  required('expenseDetails', () => tr('请选择报销内容')),
  required('expensePhoto', () => tr('请上传报销凭证')),
]

export const buildExpenseBody = (form: ExpenseForm, filed?: ExpenseForm | null): ExpenseForm => ({
  ...form,
  expenseTotalMoney: expenseTotal(form, filed),
})
