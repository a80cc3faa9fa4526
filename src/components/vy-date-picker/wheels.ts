import { padTwo } from '@/domain/dates'
import { clamp } from '@/domain/values'

export interface DateProps {
  /** Gives YYYY-MM-DD, YYYY-MM, YYYY, HH:mm or YYYY-MM-DD HH:mm:ss. */
  type?: 'date' | 'month' | 'year' | 'time' | 'datetime'
  /** The last wheel of a time: minutes for `time` and seconds for `datetime`, unless given. */
  precision?: 'minute' | 'second'
  min?: string | null
  max?: string | null
}

export const units = ['year', 'month', 'day', 'hour', 'minute', 'second'] as const
export type Unit = (typeof units)[number]
export type Parts = Partial<Record<Unit, number>>

export interface Wheel {
  unit: Unit
  from: number
  to: number
  value: number
}

const YEARS_BACK = 80
const YEARS_AHEAD = 30
const separators: Record<Unit, string> = {
  year: '',
  month: '-',
  day: '-',
  hour: ' ',
  minute: ':',
  second: ':',
}

function unitsOf({ type = 'date', precision = type === 'time' ? 'minute' : 'second' }: DateProps) {
  const first = type === 'time' ? 'hour' : 'year'
  const last = ({ year: 'year', month: 'month', date: 'day', time: precision, datetime: precision } as const)[
    type
  ]
  return units.slice(units.indexOf(first), units.indexOf(last) + 1)
}

/** A text starts with its hour or with its year. */
function unitsNamedIn(text: string): readonly Unit[] {
  if (/^\s*\d+:/.test(text)) return units.slice(units.indexOf('hour'))
  return /^\s*\d{4}(\D|$)/.test(text) ? units : []
}

/** The parts that a date or time text names, read as they are written: no time zone comes into it. */
function readParts(text: string | null | undefined): Parts {
  const numbers = text?.match(/\d+/g)?.map(Number) ?? []
  const named = unitsNamedIn(text ?? '')
  return Object.fromEntries(named.slice(0, numbers.length).map((unit, index) => [unit, numbers[index]]))
}

/** Where the wheels start: at the text, else now. */
export function startingParts(text: string | null | undefined, now: Date): Parts {
  const parts = readParts(text)
  const today = { year: now.getFullYear(), month: now.getMonth() + 1, day: now.getDate() }
  const clock = { hour: now.getHours(), minute: now.getMinutes(), second: now.getSeconds() }
  return Object.keys(parts).length ? { ...today, ...parts } : { ...today, ...clock }
}

/** Each wheel's range given those to its left, and the wanted value held inside that range. */
export function layOutWheels(wanted: Parts, props: DateProps, now: Date): Wheel[] {
  const thisYear = now.getFullYear()
  const held: Parts = {}
  // A limit binds a wheel only while every wheel to its left stands at that limit.
  let min = readParts(props.min)
  let max = readParts(props.max)

  function fullRange(unit: Unit): [number, number] {
    const { year = thisYear, month = 1 } = { ...wanted, ...held }
    if (unit === 'year')
      return [Math.min(year, thisYear - YEARS_BACK), Math.max(year, thisYear + YEARS_AHEAD)]
    if (unit === 'month') return [1, 12]
    if (unit === 'day') return [1, new Date(year, month, 0).getDate()]
    return [0, unit === 'hour' ? 23 : 59]
  }

  return unitsOf(props).map((unit) => {
    const [first, last] = fullRange(unit)
    const from = min[unit] ?? first
    const to = Math.max(from, max[unit] ?? last)
    const value = clamp(wanted[unit] ?? from, from, to)
    held[unit] = value
    if (value !== min[unit]) min = {}
    if (value !== max[unit]) max = {}
    return { unit, from, to, value }
  })
}

export const writeWheels = (wheels: Wheel[]) =>
  wheels.map(({ unit, value }, index) => (index ? separators[unit] : '') + padTwo(value)).join('')
