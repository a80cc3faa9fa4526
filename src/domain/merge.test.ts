import { expect, test } from 'vitest'
import { randomFrom } from '@/testing/random'
import { differences, mergeEdit } from './merge'

test.each([
  [1100, '1100.00', true],
  [null, undefined, true],
  ['', [], true],
  ['https://files.test/Ken Sato.jpg?sign=1', 'https://files.test/Ken Sato.jpg?token=2', true],
  [{ b: 1, a: '2', updateTime: 1 }, { a: 2, b: 1 }, true],
  [[{ money: 1 }], [{ id: 7, money: '1' }], true],
  [0, null, false],
  ['007', '7', false],
  ['1234567890123456789', '1234567890123456788', false],
  ['https://files.test/download?id=1', 'https://files.test/download?id=2', false],
  [[{ id: 6 }], [{ id: 7 }], false],
  [[{ id: 6 }], [{ id: 6 }, { id: 7 }], false],
])('%j and %j: the same content is %s', (a, b, isSame) => {
  expect(differences(a, b).length === 0).toBe(isSame)
})

test('an end that somebody else has moved keeps a start from passing it', () => {
  const opened = { startTime: '10:00', endTime: '14:00', remark: '' }
  const moved = (mine: object) =>
    mergeEdit({ opened, sent: [opened], mine: { ...opened, ...mine } }, { ...opened, endTime: '11:00' }).moved
  expect(moved({ startTime: '12:00' })).toEqual(['endTime'])
  expect(moved({ remark: 'A' })).toEqual([])
})

type Row = Record<'status' | 'remark' | 'place' | 'oilMoney' | 'fareMoney' | 'sumMoney', number>
const fields = ['remark', 'place', 'oilMoney', 'fareMoney'] as const

/** Two people edit one record, each with lost replies, further tries and a change of mind between them. */
test('nothing of a colleague is ever taken back unseen, and what is filed is what was entered', () => {
  const outcomes = { stored: 0, merged: 0, refused: 0 }
  for (let seed = 1; seed <= 3000; seed++) {
    const random = randomFrom(seed)
    const pick = (count: number) => Math.floor(random() * count)
    let value = 10
    let server: Row = { status: 0, remark: 1, place: 2, oilMoney: 3, fareMoney: 4, sumMoney: 7 }
    const open = () => ({ opened: server, sent: [server], mine: { ...server }, unseen: {} as Partial<Row> })
    let [me, other] = [open(), open()]
    for (let step = 0; step < 14; step++) {
      if (pick(2)) [me, other] = [other, me]
      const field = fields[pick(4)] ?? 'remark'
      // A change, or back to what it was.
      me.mine = { ...me.mine, [field]: pick(3) ? value++ : me.opened[field] }
      me.mine.sumMoney = me.mine.oilMoney + me.mine.fareMoney
      if (pick(2)) continue
      const before = server
      const { record, moved } = mergeEdit({ ...me, restsOn: ['status'] }, server)
      if (moved.length > 0) {
        const partsOf = (names: string[]) => names.map((name) => name.replace(/.*Money/, 'money'))
        const entered = fields.filter((name) =>
          [...me.sent, me.mine].some((row) => row[name] !== me.opened[name]),
        )
        const isShared = (part: string) => partsOf(Object.keys(me.unseen)).includes(part)
        expect(partsOf(entered).some(isShared), 'both changed the same').toBe(true)
        outcomes.refused++
        me = open()
        continue
      }
      const isLost = pick(3) === 0
      server = record
      outcomes.stored++
      if (Object.keys(me.unseen).length > 0) outcomes.merged++
      const context = JSON.stringify({ seed, step, me, before, server })
      // Nobody can tell a value that has been put back from one that never moved.
      const isNews = ([name, now]: [string, number]) =>
        [...me.sent, me.mine].every((row) => row[name as keyof Row] !== now)
      const news = Object.fromEntries(Object.entries(me.unseen).filter(isNews))
      expect(server, context).toEqual({ ...me.mine, ...news })
      expect(server.sumMoney, context).toBe(server.oilMoney + server.fareMoney)
      const written = Object.entries(server).filter(([name, now]) => before[name as keyof Row] !== now)
      Object.assign(other.unseen, Object.fromEntries(written))
      me.sent = [...me.sent, me.mine]
      if (!isLost) me = open()
    }
  }
  expect(Math.min(...Object.values(outcomes))).toBeGreaterThan(1000)
})
