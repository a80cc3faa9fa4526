import { reactive, shallowRef } from 'vue'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { cloneData, type Id } from '@/domain/values'
import { usePage, type Query } from '@/platform/pages'

type Found<Form> = Promise<Form | null | undefined>

export interface FormRecordOptions<Form> {
  api: { get?: (id: Id) => Promise<{ data?: Form | null }> }
  blank: () => Form
  /** The query key whose value names the record to edit. */
  idKey?: string
  /** Loads that record, in place of `api.get`. */
  load?: (id: string) => Found<Form>
  /** In place of `idKey`: the page edits what this finds, and creates a record when it finds none. */
  find?: () => Found<Form>
  /** For a page that never creates: it fails when its route names no record. */
  editsOnly?: boolean
  /** Lays the loaded fields over a blank form's; otherwise the record replaces the form. */
  overlay?: boolean
  /** The fields that the route fixes. They also hold over a loaded record and a draft. */
  seed?: (query: Query) => Partial<Form>
  /** The page is ready once this has ended. */
  onLoaded?: (form: Form) => unknown
}

/** The record that a save page works on: one reactive object for the page's whole life. */
export function useFormRecord<Form extends object>(options: FormRecordOptions<Form>) {
  const { api, blank, idKey, load, find, editsOnly, overlay, seed, onLoaded } = options
  const { query } = usePage()
  const editedId = idKey && query[idKey]?.trim()
  const form = reactive({ ...blank(), ...seed?.(query) }) as Form
  /** The record as the server gave it; null for a new one. */
  const filed = shallowRef<Form | null>(null)

  function replace(fields: Form) {
    const next = { ...fields, ...seed?.(query) }
    for (const name of Object.keys(form)) if (!(name in next)) Reflect.deleteProperty(form, name)
    Object.assign(form, next)
  }

  /** The record as the server has it now. */
  const fetchRecord = async () => (editedId ? (await api.get?.(editedId))?.data : find?.())

  const { state, load: reload } = useRecordLoad(
    async () => (editedId && load ? load(editedId) : fetchRecord()),
    (record: Form) => {
      filed.value = cloneData(record)
      // Over a blank form: what a draft had brought is not in this record.
      replace(overlay ? { ...blank(), ...record } : record)
      return onLoaded?.(form)
    },
  )

  const needsRecord = !!(editedId || editsOnly)
  const hasLookup = needsRecord || !!find
  return { form, filed, replace, fetchRecord, needsRecord, hasLookup, state, load: reload }
}
