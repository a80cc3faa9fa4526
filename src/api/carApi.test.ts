import { expect, it } from 'vitest'
import { availabilityQuery } from '@/domain/car/availability'
import { fakeServer } from '@/testing/fakeServer'
import { insuranceCompanyTreeSelect, listCar, listCarLogs, statistics } from './carApi'
import { freeStatistics } from './carStatisticsApi'

const answer = (data: unknown) => fakeServer(() => ({ code: 0, data }))

it('sends lists entry by entry, but as one text for the availability', async () => {
  const calls = answer([])
  await listCar({ garageIds: [3, 5], isInsurance: 0, carTyre: null })
  await freeStatistics(
    availabilityQuery({ garageIds: [3, 5], carModelGroups: [], getStartTime: '', getEndTime: '' }),
  )
  expect(calls.map(({ line }) => line)).toEqual([
    'GET /car/manager/page?garageIds%5B0%5D=3&garageIds%5B1%5D=5&isInsurance=0',
    'GET /car/manager/freeCar?garageIds=3%2C5',
  ])
})

it.each([
  [{ allNum: 2 }, [{ allNum: 2 }]],
  [[{ allNum: 2 }], [{ allNum: 2 }]],
  [null, []],
])('gives the counts %j as rows', async (data, rows) => {
  answer(data)
  expect((await statistics()).rows).toEqual(rows)
})

it('gives every log entry a list of photos', async () => {
  answer([{ photo: 'a, ,b ' }, {}, { photo: ['c'] }, { photo: 7 }])
  expect((await listCarLogs(12)).data.map(({ photo }) => photo)).toEqual([['a', 'b'], [], ['c'], [7]])
  answer({})
  expect((await listCarLogs(12)).data).toEqual([])
})

it('names an insurer by whichever name it has', async () => {
  answer({ list: [{ id: 4, companyName: '', insuranceName: '北斗' }, { id: 5 }], total: 2 })
  expect((await insuranceCompanyTreeSelect()).rows).toMatchObject([
    { companyName: '北斗', label: '北斗', value: 4 },
    { companyName: '', label: '', value: 5 },
  ])
})
