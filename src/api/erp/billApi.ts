import type { ErpBill, ErpPage } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { http, orIfRefused, type ApiResponse, type CallOptions } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'

type Traced = Pick<CallOptions, 'trace'>

/** Every ERP call hands its caller the reply's `data` and nothing else. */
export const dataOf = async <Data>(reply: Promise<ApiResponse<Data>>) => (await reply).data

/** A refused page rejects: it would pass for an empty one, and its total for a count of 0. */
export const pageCall =
  <Row>(root: string) =>
  (params: object) =>
    dataOf(http.get<ErpPage<Row> | null>(`${root}/page`, { params }))

/**
 * The calls on one record that every resource has under its path. The server works out totals and names, so after a
 * change the lists read the record again.
 */
export const createRecordCalls = <Item extends object>(root: string) => ({
  root,
  /** Null when there is no such record, or the user may not read it. */
  get: (id: Id) =>
    tellLists(
      root,
      orIfRefused(dataOf(http.record<Item>(`${root}/get`, { params: { id } })), null),
      (item) => item && { id, item },
    ),
  create: (body: object, options?: Traced) =>
    tellLists(root, dataOf(http.post<Id | null>(`${root}/create`, body, options)), {}),
  update: (body: Checked<object>, options?: Traced) =>
    tellLists(root, dataOf(http.put(`${root}/update`, body, options)), {}),
})

/** The calls that every kind of bill has. */
export const createBillApi = (root: string) => ({
  ...createRecordCalls<ErpBill>(root),
  list: pageCall<ErpBill>(root),
  updateStatus: ({ id }: Checked<ErpBill>, status: number) =>
    tellLists(root, dataOf(http.put(`${root}/update-status`, undefined, { params: { id, status } })), {
      id,
      item: { status },
    }),
})

export type BillApi = ReturnType<typeof createBillApi>
