import { leavesQuery } from '@/domain/listQuery'
import { toText, type MaybeId } from '@/domain/values'
import { usePage } from '@/platform/pages'
import type { UpdateItem } from '@/utils/updateItem'
import { useAppEvent } from './useAppEvent'
import type { PagedList } from './usePagedList'

interface ListedRow {
  id?: MaybeId
  /** A row of the cross-form list names its record here. */
  byId?: MaybeId
}

interface Options<Row> {
  /** The kind of record that the rows, or one of them, stand for. */
  kind: string | ((row: Row) => string | undefined)
  /** In place of the list's own search. */
  query?: () => object
  /** What a row takes over from its record; everything unless given. */
  fieldsOf?: (item: Partial<Row>, listed: Row) => Partial<Row>
}

/** Shows in a list what the app has since learnt of its records: each row is changed in place, or leaves. */
export function onUpdateItem<Row extends ListedRow>(
  list: PagedList<Row>,
  { kind, query = () => list.search, fieldsOf = (item) => item }: Options<Row>,
) {
  const { isVisible } = usePage()
  /** The rows that have left, as they were listed. */
  const departed = new Set<Row>()

  const isAbout = (row: Row, event: UpdateItem) =>
    (typeof kind === 'string' ? kind : kind(row)) === event.kind &&
    toText(row.byId ?? row.id) === toText(event.id)

  /** Gives whether the list has to be read again, as the next one does. */
  function showIn(listed: Row, { item }: UpdateItem) {
    const index = list.rows.indexOf(listed)
    const now = item && { ...listed, ...fieldsOf(item, listed) }
    const fits = !!now && !leavesQuery(query(), listed, now)
    // Only the server knows the place of a row that comes back.
    if (index < 0) return fits && departed.delete(listed)
    // A first page that is on its way may have been read before the change.
    const isOutdated = list.loading && list.pageNum === 0
    if (fits) list.replaceAt(index, now)
    else {
      departed.add(listed)
      list.removeAt(index)
    }
    return isOutdated
  }

  function show(event: UpdateItem) {
    // Lists whose records are made in the app read their first page again whenever they are shown.
    if (event.id == null) return event.kind === kind && isVisible.value
    const listed = list.rows.filter((row) => isAbout(row, event))
    const rows = listed.length > 0 ? listed : [...departed].filter((row) => isAbout(row, event))
    return rows.map((row) => showIn(row, event)).includes(true)
  }

  useAppEvent('updateItem', (event) => {
    if (show(event)) void list.refresh()
  })
}
