import { FormStatus, type FormRecord } from '@/domain/form/record'
import { isRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { cache } from '@/utils/cache'

export interface CreateApi<Form> {
  add: (record: Form) => Promise<unknown>
  update?: (record: Form) => Promise<unknown>
  list?: (query: object) => Promise<{ rows: Form[] }>
}

/** As long as the draft from which the same form could be sent again. */
const ATTEMPT_LIFETIME_SECONDS = 86_400

const uploadsIn = (record: unknown): string[] => JSON.stringify(record).match(/\/images\/[^"\s,?]+/g) ?? []

/**
 * A create whose reply was lost may have been stored all the same, and the server takes no key against
 * repeats. Every upload has an address of its own, so a retry first looks for a record that holds one of ours.
 * `inherited` is what the form was copied from; its uploads prove nothing.
 */
export function useCreateOnce<Form extends object>(api: CreateApi<Form>, inherited: () => Form | null) {
  // On the phone rather than in memory: the app can be killed while it waits for the reply.
  const key = `unconfirmed-${usePage().path}`
  const attempts = (): FormRecord[] => [cache.get(key)].flat().filter(isRecord)

  function note(unconfirmed: object[]) {
    if (unconfirmed.length > 0) cache.set(key, unconfirmed, ATTEMPT_LIFETIME_SECONDS)
    else cache.remove(key)
  }

  function sharesUploadWith(body: Form) {
    const borrowed = uploadsIn(inherited())
    const own = uploadsIn(body).filter((upload) => !borrowed.includes(upload))
    return (other: object) => uploadsIn(other).some((upload) => own.includes(upload))
  }

  async function findFiled({ orderId, carId }: FormRecord, isOurs: (row: Form) => boolean) {
    const page = await api.list?.({ ...(orderId ? { orderId } : { carId }), pageNum: 1, pageSize: 50 })
    return page?.rows.find(isOurs)
  }

  /** What was changed between the tries belongs in the record too, unless that has been reviewed. */
  async function amend(filed: Form, body: Form) {
    const { id, status }: FormRecord = filed
    try {
      if (!api.update || Number(status) !== FormStatus.pending) throw new Error('The record is closed')
      await api.update({ ...filed, ...body, id, status })
    } catch (error) {
      showToast(tr('记录已提交，但之后的修改未能保存'), { mask: true })
      throw new Error('The later changes were not saved', { cause: error })
    }
  }

  return async function create(body: Form) {
    const isOurs = sharesUploadWith(body)
    const earlier = attempts().filter(isOurs)
    const filed = earlier[0] && (await findFiled(earlier[0], isOurs))
    const isRepeat = (attempt: object) => JSON.stringify(attempt) === JSON.stringify(body)

    if (!filed) {
      if (isOurs(body) && !earlier.some(isRepeat)) note([...attempts(), body])
      await api.add(body)
    } else if (!earlier.every(isRepeat)) {
      await amend(filed, body)
    }
    note(attempts().filter((attempt) => !isOurs(attempt)))
  }
}
