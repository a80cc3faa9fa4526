import { expect, test } from 'vitest'
import { randomFrom } from '@/testing/random'
import { mergeStep } from './merge'

test.each([
  ['a start', { startTime: '12:00' }, 'its end', { endTime: '11:00' }],
  ['an amount', { totalMoney: 700 }, 'the payee', { reviewerUserId: 9 }],
  ['the cost of fuel', { fuelCosts: 700 }, 'the tank, which is full', { isFullOil: 1 }],
  ['who bears a cancellation', { isResponsible: 1 }, 'the price', { packageFee: 900 }],
  ['a remark', { remark: 'A' }, 'the record, for one filed since', { id: 2 }],
])('an edit of %s stops where somebody else has changed %s', (_, mine, _theirs, change) => {
  const opened = { id: 1, startTime: '10:00', endTime: '14:00', remark: '' }
  const movedBy = (edit: object) => mergeStep<object>({ opened, mine: edit }, { ...opened, ...change }).moved
  expect(movedBy(mine)).toHaveLength(1)
  expect(movedBy({ place: 'P2' })).toHaveLength('id' in change ? 1 : 0)
})

test('a field that is not sent stays as it is by now, though a try without an answer may have set it', () => {
  const opened = { carTyre: 2, insurerId: 1 }
  const now = { carTyre: 1, insurerId: 1 }
  const { record } = mergeStep({ opened, mine: { insurerId: 5 } }, now, { tries: [now] })
  expect(record).toEqual({ carTyre: 1, insurerId: 5 })
})

test.each([
  ['all that was on screen', {}, { remark: 'B', age: 4 }, undefined, ['remark', 'age']],
  [
    'nothing that has moved without being stored',
    { updateTime: '2026-05-03 10:00' },
    { updateTime: '2026-05-03T10:00', remark: 'B', age: 4 },
    undefined,
    [],
  ],
  ['the money in any case', { updateTime: '1' }, { oilMoney: 900, age: 4 }, undefined, ['money']],
  ['nothing that moves all the time', {}, { age: 5 }, { age: 4 }, []],
  ['what has been changed only just now', {}, { remark: 'B', age: 5 }, { age: 4 }, ['remark']],
])('a decision rests on %s', (_, stamp, change, changeBefore, moved) => {
  const opened = { status: 0, oilMoney: 500, remark: 'A', age: 3, ...stamp }
  const now = { ...opened, ...change }
  const justBefore = changeBefore && { ...opened, ...changeBefore }
  const merged = mergeStep<object>({ opened, restsOn: 'all' }, now, { justBefore })
  expect(merged).toEqual({ moved, record: now })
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
    const open = () => ({
      opened: server,
      tries: [] as Row[],
      mine: { ...server },
      unseen: {} as Partial<Row>,
    })
    let [me, other] = [open(), open()]
    for (let step = 0; step < 14; step++) {
      if (pick(2)) [me, other] = [other, me]
      const field = fields[pick(4)] ?? 'remark'
      // A change, or back to what it was.
      me.mine = { ...me.mine, [field]: pick(3) ? value++ : me.opened[field] }
      me.mine.sumMoney = me.mine.oilMoney + me.mine.fareMoney
      if (pick(2)) continue
      const before = server
      const { record, moved } = mergeStep({ ...me, restsOn: ['status'] }, server, me)
      if (moved.length > 0) {
        const partsOf = (names: string[]) => names.map((name) => name.replace(/.*Money/, 'money'))
        const entered = fields.filter((name) =>
          [...me.tries, me.mine].some((row) => row[name] !== me.opened[name]),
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
        [me.opened, ...me.tries, me.mine].every((row) => row[name as keyof Row] !== now)
      const news = Object.fromEntries(Object.entries(me.unseen).filter(isNews))
      expect(server, context).toEqual({ ...me.mine, ...news })
      expect(server.sumMoney, context).toBe(server.oilMoney + server.fareMoney)
      const written = Object.entries(server).filter(([name, now]) => before[name as keyof Row] !== now)
      Object.assign(other.unseen, Object.fromEntries(written))
      me.tries = [...me.tries, me.mine]
      if (!isLost) me = open()
    }
  }
  expect(Math.min(...Object.values(outcomes))).toBeGreaterThan(1000)
})
