import { expect, it } from 'vitest'
import { summaryCards } from '@/domain/customer/analysis'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import { useCustomerAnalysis } from './useCustomerAnalysis'

it.each([
  ['no total', { code: 0 }],
  ['a total that is no number', { code: 0, total: 'many' }],
])('shows the analysis without a customer count when the answer has %s', async (_, count) => {
  fakeServer(() => count)
  const { exposed: analysis } = await openTestPage('/pages/mine/customer/statistics', useCustomerAnalysis)
  await analysis.load()

  expect(toastText()).toBeUndefined()
  expect(analysis.dateNote.value).toBe(analysis.period.value)
  expect(analysis.cards.value).toEqual(summaryCards([], null))
})
