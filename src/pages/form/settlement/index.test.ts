import { expect, test } from 'vitest'
import { h } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import RegistrationPage from './index.vue'

test('a section says so when the server has more records than the totals hold', async () => {
  const row = { id: 1, commissionMoney: 100 }
  fakeServer(({ line }) => {
    const isCommission = line.includes('/order-commission/')
    return { code: 0, data: isCommission ? { list: [row, row], total: 25 } : { list: [row], total: 1 } }
  })
  const { wrapper } = await openTestPage(
    '/registration',
    () => {},
    () => h(RegistrationPage),
  )
  expect(wrapper.findAll('[role=note]').map((notice) => notice.text())).toEqual([
    '共 25 条记录，金额仅包含其中 2 条',
  ])
})
