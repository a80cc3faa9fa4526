import { clockMs, padTwo } from '@/domain/dates'
import { isBlank, isEmpty, parseJson, toNumber, toRecord, toText } from '@/domain/values'
import { tr } from '@/locales'
import { getCarLogDisplayFields, type CarSnapshot } from './logFields'
import type { CarLogEntry, LogTime } from './record'

export interface CarLog extends Omit<CarLogEntry, 'operParam' | 'oldParam'> {
  operParam: CarSnapshot
  oldParam: CarSnapshot
  /** The client, page, action and route of the call that made the change. */
  trace: Record<string, unknown>
}

type Timed = Pick<CarLogEntry, 'id' | 'operTime' | 'createTime'>

const displayFields = getCarLogDisplayFields()

/** Some entries were stored with their quotes escaped once too often. */
function parseCarLogJson(text: unknown): CarSnapshot {
  if (typeof text !== 'string' || !text) return {}
  return toRecord(parseJson(text) ?? parseJson(text.replaceAll('\\"', '"')))
}

const comparable = (value: unknown) => JSON.stringify(isBlank(value) ? null : value)
const differ = (a: unknown, b: unknown) => a !== b && comparable(a) !== comparable(b)

const hasCarLogDisplayChange = ({ oldParam, operParam, remark, photo }: CarLog) =>
  displayFields.some((field) => differ(oldParam[field], operParam[field])) ||
  toText(remark).trim() !== '' ||
  photo.length > 0

export const logTimeOf = ({ operTime, createTime }: Timed) => (isEmpty(operTime) ? createTime : operTime)

/** "YYYY-MM-DD HH:mm:ss", from either form in which the server gives a time. */
export function formatDateTime(time: LogTime | undefined): string {
  if (isEmpty(time)) return ''
  if (!Array.isArray(time)) {
    const withoutFraction = toText(time).replace(/\.\d+$/, '')
    return withoutFraction.replace('T', ' ').slice(0, 19)
  }
  const two = (index: number) => padTwo(time[index] ?? 0)
  return `${time[0]}-${two(1)}-${two(2)} ${two(3)}:${two(4)}:${two(5)}`
}

/** In milliseconds; an entry without a time sorts by its id, and so after all others. */
const getLogTimeValue = (entry: Timed) => clockMs(formatDateTime(logTimeOf(entry))) || toNumber(entry.id)

function readEntry(entry: CarLogEntry): CarLog {
  const operParam = parseCarLogJson(entry.operParam)
  const oldParam = parseCarLogJson(entry.oldParam)
  return { ...entry, operParam, oldParam, trace: toRecord(operParam._trace || oldParam._trace) }
}

/** Gives the newest `count` of the entries that have something to show. */
export type CarLogReader = (count: number) => CarLog[]

/** Each entry holds the whole car twice, so it is parsed only once the reader has come that far. */
export function prepareCarLogs(entries: readonly CarLogEntry[]): CarLogReader {
  const unread = entries
    .map((entry) => ({ entry, time: getLogTimeValue(entry) }))
    .sort((a, b) => b.time - a.time)
    .values()
  const listed: CarLog[] = []

  return (count) => {
    while (listed.length < count) {
      const next = unread.next()
      if (next.done) break
      const log = readEntry(next.value.entry)
      if (hasCarLogDisplayChange(log)) listed.push(log)
    }
    return listed.slice(0, count)
  }
}

function formatTraceClient(client: unknown): string {
  if (client === 'html') return tr('PC后台')
  if (client === 'app') return 'App/H5'
  return client === 'custom' ? tr('客户端') : toText(client)
}

export const formatLogSource = ({ client, page, action, route }: CarLog['trace']) =>
  [formatTraceClient(client), page, action].filter(Boolean).join(' / ') || toText(route) || '-'
