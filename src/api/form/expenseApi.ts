import type { ExpenseForm } from '@/domain/claim/expense'
import { createFormApi } from './createFormApi'

export const expenseApi = createFormApi<ExpenseForm>('/form/expense')

export const {
  add: addExpense,
  update: updateExpense,
  get: getExpense,
  list: listExpense,
  reviewer: reviewerExpense,
  listTree: listTreeExpense,
} = expenseApi
