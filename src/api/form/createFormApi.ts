import type { FormRecord } from '@/domain/form/record'
import { isBlank, type MaybeId } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { apiPath, http, type CallOptions } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'

export interface InvoiceAttachment {
  orderId?: string | null
  invoicePhoto: string[]
}

/** The calls that every family of reviewed forms has, under its page-side path, such as "/form/fine". */
export function createFormApi<Form extends object = FormRecord>(pagePath: string) {
  const post = (rest: string, data: object) => http.post(pagePath + rest, data)
  /** For a call that stores the record as it is sent. */
  const storing = <Reply>(form: Partial<Form> & FormRecord, call: Promise<Reply>) =>
    tellLists(pagePath, call, { id: form.id, item: form })
  return {
    add: (form: Partial<Form>) => post('', form),
    update: (form: Checked<Partial<Form>>) => storing(form, http.put(pagePath, form)),
    remove: (id: MaybeId) => http.delete(pagePath + apiPath`/${id}`),
    get: (id: MaybeId, options?: CallOptions) =>
      tellLists(pagePath, http.record<Form>(pagePath + apiPath`/${id}`, options), ({ data }) => ({
        id,
        item: data,
      })),
    /** The order's first record of this kind, a reversed one only for want of another; `type` is the order type. */
    getBy(orderNo: MaybeId, type?: MaybeId, options?: CallOptions) {
      const rest = isBlank(type) ? apiPath`/by/${orderNo}` : apiPath`/by/${orderNo}/${type}`
      return http.record<Form>(pagePath + rest, options)
    },
    list: (params?: object, options?: CallOptions) =>
      http.page<Form>(`${pagePath}/list`, { params, ...options }),
    listTree: (params?: object) => http.page<Form>(`${pagePath}/tree`, { params }),
    /** Takes the whole record with the decision in it. */
    reviewer: (form: Checked<Partial<Form>>) => storing(form, post('/reviewer', form)),
    addInvoice: (attachment: InvoiceAttachment) => post('/addInvoice', attachment),
  }
}

export type FormApi<Form extends object = FormRecord> = ReturnType<typeof createFormApi<Form>>
