import { expect, it } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getPdfLogoByOrderId } from '@/utils/order/pdfLogo'
import { listOrder } from '.'
import * as orderHttpApi from './orderHttpApi'

it('shapes the rows and the counters of the task list, and the rows alone for a search', async () => {
  const statisticsOrderVo = { getNum: '3', returnNum: 2 }
  fakeServer(() => ({ code: 0, data: { records: [{ status: '3' }], current: 1 }, statisticsOrderVo }))

  const rows = [{ status: 3, orderType: 1, executeTime: '' }]
  expect(await listOrder({ orderQuType: 1 })).toMatchObject({
    rows,
    data: { records: rows, current: 1 },
    statisticsOrderVo: { allNum: 5 },
  })
  expect(await orderHttpApi.listOrder({ orderQuType: 1 })).toMatchObject({
    rows: [{ orderType: 2 }],
    statisticsOrderVo,
  })
})

it('finds the logo by the order number, and asks nothing without one', async () => {
  const calls = fakeServer(() => ({ code: 0, data: { source: '9' } }))
  expect(await getPdfLogoByOrderId('')).toBe('/static/logo.png')
  expect(await getPdfLogoByOrderId('A/1')).toBe('/static/brandLogo/bexun.jpg')
  expect(calls.map(({ line }) => line)).toEqual(['GET /car/order/by/A%2F1'])
})
