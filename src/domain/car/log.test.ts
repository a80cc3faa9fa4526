/*
 * Pins down which log entries are listed, in what order, and how their times, sources and changed
 * fields read. Most cases go through `listed`, so parsing, sorting and filtering run together as
 * they do for a caller of `prepareCarLogs`. The expected labels are the Chinese source texts, so
 * they hold only while `tr` gives its argument back unchanged.
 */
import { expect, it } from 'vitest'
import { formatDateTime, formatLogSource, prepareCarLogs } from './log'
import { changeLines } from './logFields'
import type { CarLogEntry } from './record'

const entry = (fields: Partial<CarLogEntry>): CarLogEntry => ({ id: 1, photo: [], ...fields })
/**
 * `Infinity` keeps the reader going until the entries run out.
 */
const listed = (entries: CarLogEntry[]) => prepareCarLogs(entries)(Infinity)

it.each([
  ['a field that is not shown', { oldParam: '{"updateTime":1}', operParam: '{"updateTime":2}' }, false],
  ['an empty text for a missing one', { oldParam: '{}', operParam: '{"etcNumber":""}' }, false],
  ['a blank remark', { remark: ' ' }, false],
  ['a text for a number', { oldParam: '{"status":2}', operParam: '{"status":"2"}' }, true],
  ['quotes escaped twice', { operParam: '{\\"status\\":2}' }, true],
  ['an unreadable old record', { oldParam: '{', operParam: '{"status":2}' }, true],
  ['a remark alone', { remark: '洗車' }, true],
  ['a photo alone', { photo: ['a'] }, true],
])('an entry with %s is listed: %j, %s', (_, fields, isListed) => {
  expect(listed([entry(fields)])).toHaveLength(isListed ? 1 : 0)
})

it('lists the newest first, equal times in the order they came, and no time last', () => {
  const times: Partial<CarLogEntry>[] = [
    { id: 7 },
    { id: 1, operTime: '2025-3-7 10:00:00' },
    { id: 2, operTime: [2025, 3, 7, 10] },
    { id: 3, operTime: '', createTime: '2025-03-07T10:05:00.5' },
  ]
  // It sorts first but has no change, remark or photo, so the reader must pass over it without
  // counting it towards `count`.
  const unlisted = entry({ id: 9, operTime: [2026, 1, 1] })
  const newest = prepareCarLogs([...times.map((time) => entry({ ...time, remark: 'x' })), unlisted])
  const ids = (count: number) => newest(count).map(({ id }) => id)
  // One reader is asked for 2, then 9, then 1: it reads on for the larger count and only slices
  // for the smaller. Entry 7 has no time and sorts by its id, far below any clock value.
  expect([ids(2), ids(9), ids(1)]).toEqual([[3, 1], [3, 1, 2, 7], [3]])
})

it('writes both forms of a time alike', () => {
  expect(formatDateTime([2025, 3, 7, 9, 5])).toBe('2025-03-07 09:05:00')
  expect(formatDateTime('2025-03-07T09:05:00.123')).toBe('2025-03-07 09:05:00')
})

it.each([
  [{ client: 'app', page: '详情', action: '修正', route: 'x' }, 'App/H5 / 详情 / 修正'],
  [{ client: 'html' }, 'PC后台'],
  [{ route: 'pages/x' }, 'pages/x'],
  [undefined, '-'],
])('names the source %j, also from the old record', (_trace, text) => {
  // The trace stands in the old record alone, and the remark is what gets the entry listed.
  const [log] = listed([entry({ remark: 'x', oldParam: JSON.stringify({ _trace }) })])
  expect(formatLogSource(log?.trace ?? {})).toBe(text)
})

it('has a line for every field that is not the very same', () => {
  // The lines follow the order of `logFields`, not of these keys. `etcNumber` goes from missing to
  // empty, which still makes a line.
  const lines = changeLines(
    { carTyre: null, status: 0 },
    { status: 2, etcNumber: '', carTyre: 1, isInsurance: 1 },
  )
  expect(lines.map(({ label, from, to }) => [label, from.text, to.text])).toEqual([
    ['车辆保险', '未购买', '已购买'],
    ['轮胎', '无', '雪地胎'],
    ['ETC卡', '', ''],
    ['车辆状态', '闲置中', '出租中'],
  ])
})
