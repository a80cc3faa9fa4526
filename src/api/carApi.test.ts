import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { availabilityQuery } from '@/domain/car/availability'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { removeToken, setToken } from '@/utils/auth'
import { getCar, insuranceCompanyTreeSelect, listCar, listCarLogs, statistics, updateCar } from './carApi'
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

it.each([0, 500])('reads a car only once its update has been answered, here with code %i', async (code) => {
  const update = heldReply()
  const calls = fakeServer(({ line }) =>
    line.startsWith('PUT') ? update.reply : { code: 0, data: { id: 6 } },
  )
  const lines = () => calls.map(({ line }) => line.replace('/car/manager/', ''))
  const ended = Promise.allSettled([
    updateCar({ id: 6 }, { carTyre: 1 }),
    updateCar({ id: 6 }, { status: 2 }),
  ])
  const read = getCar('6')
  await getCar(7)
  await flushPromises()
  expect(lines()).toEqual(['GET get?id=6', 'GET get?id=7', 'PUT update'])
  update.release({ code })
  await Promise.all([ended, read])
  expect(lines().slice(3).join()).toMatch(/^(GET get\?id=6,)+PUT update(,GET get\?id=6)+$/)
})

it('sends no waiting update in the name of whoever has signed in since', async () => {
  setToken({ accessToken: 'mine' })
  const first = heldReply()
  const calls = fakeServer(({ line }) =>
    line.startsWith('PUT') ? first.reply : { code: 0, data: { id: 6 } },
  )
  const updates = [updateCar({ id: 6 }, { carTyre: 1 }), updateCar({ id: 6 }, { status: 2 })]
  await flushPromises()
  removeToken()
  setToken({ accessToken: 'theirs' })
  first.release({ code: 0 })
  await Promise.allSettled(updates)
  expect(calls.filter(({ line }) => line.startsWith('PUT'))).toHaveLength(1)
})

it.each([
  ['is refused where a colleague has changed its insurer', { carTyre: 1 }, { insuranceCompanyId: 5 }, 1],
  ['is refused where a colleague has ended its insurance', { carTyre: 1 }, { isInsurance: 0 }, 1],
  ['may change again what that one has set', { insuranceCompanyId: 3 }, {}, 2],
])('a fix made while another is on its way %s', async (_, first, meanwhile, stored) => {
  const seen = { id: 6, carTyre: 2, insuranceCompanyId: 1, isInsurance: 1 }
  const second = { insuranceCompanyId: 7, isInsurance: 1 }
  let car = { ...seen, ...meanwhile }
  const calls = fakeServer(({ line, body }) => {
    if (line.startsWith('PUT')) car = body as typeof car
    return { code: 0, data: car }
  })
  await Promise.allSettled([updateCar(seen, first), updateCar(seen, second)])
  expect(calls.filter(({ line }) => line.startsWith('PUT'))).toHaveLength(stored)
  expect(car).toEqual({ ...seen, ...first, ...meanwhile, ...(stored > 1 && second) })
})
