import { localeText, textKey } from '@/locales'
import { coloredTable, optionLookups, type ColoredEntry } from './lookups'

export interface CarStatusEntry extends ColoredEntry {
  labelKey: string
  /** The count of cars in this status, which a screen fills in its own copy. */
  num: number
  /** The position in the list. */
  extra: number
}

const data = [
  { value: 999, label: '全部', labelKey: textKey('全部'), color: '#111111' },
  { value: 2, label: '出租中', labelKey: textKey('出租中'), color: '#08c160' },
  { value: 0, label: '闲置中', labelKey: textKey('闲置中'), color: '#db4c49' },
  { value: 3, label: '待处理', labelKey: textKey('待处理'), color: '#E6A23C' },
  { value: 4, label: '待维修', labelKey: textKey('待维修'), color: '#ffa500' },
  { value: 5, label: '已停运', labelKey: textKey('已停运'), color: '#999999' },
  { value: 6, label: '已出售', labelKey: textKey('已出售'), color: '#6467f0' },
  { value: 8, label: '自用', labelKey: textKey('自用'), color: '#f59e0b' },
  { value: 7, label: '其他', labelKey: textKey('其他'), color: '#08c160' },
].map((entry, extra): CarStatusEntry => ({ ...entry, num: 0, extra }))

/** Copies of the entries, labelled in the current language. */
const getData = () => data.map((entry) => ({ ...entry, label: localeText(entry.labelKey) || entry.label }))

export const CarStatusEnum = { ...coloredTable(data), ...optionLookups(getData), getData }
