import { useAppEvent } from '@/composables/useAppEvent'
import type { FormRecord } from '@/domain/form/record'
import { toText, type Id } from '@/domain/values'

/** A detail page tells the list that opened it that its record has changed. */
export interface UpdateItem {
  /** The row's position in that list; null when the page was not opened from one. */
  index: number | null
  id: Id
  formType?: number
  item?: FormRecord
}

declare module '@/platform/bus' {
  interface AppEvents {
    updateItem: UpdateItem
  }
}

interface ListedRecord {
  id?: Id | null
  /** A row of the cross-form list names its record here. */
  byId?: Id | null
  formType?: Id | null
}

/** Ids repeat from kind to kind, so the kind counts too where both sides name one. */
function isRecordOf(row: ListedRecord | undefined, { id, formType }: UpdateItem) {
  if (!row || toText(row.byId ?? row.id) !== toText(id)) return false
  return row.formType == null || formType == null || Number(row.formType) === formType
}

/** Every list on the page stack hears every event: this passes on only those that are about our row. */
export function onUpdateItem(
  rows: () => readonly ListedRecord[],
  act: (index: number, event: UpdateItem) => void,
) {
  useAppEvent('updateItem', (event) => {
    if (event.index !== null && isRecordOf(rows()[event.index], event)) act(event.index, event)
  })
}
