import type { ErpBill, ErpPage } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { http, requestRecord, type ApiResponse, type CallOptions } from '@/utils/request'

type Traced = Pick<CallOptions, 'trace'>

/** Every ERP call hands its caller the reply's `data` and nothing else. */
export const dataOf = async <Data>(reply: Promise<ApiResponse<Data>>) => (await reply).data

export const pageCall =
  <Row>(root: string) =>
  (params: object) =>
    dataOf(http.get<ErpPage<Row> | null>(`${root}/page`, { params }))

/** The five calls that every kind of bill has under its path. */
export const createBillApi = (root: string) => ({
  list: pageCall<ErpBill>(root),
  /** Null when there is no such bill, or the user may not read it. */
  get: (id: Id) => dataOf(requestRecord<ErpBill>({ url: `${root}/get`, params: { id } })),
  create: (body: object, options?: Traced) => dataOf(http.post<Id | null>(`${root}/create`, body, options)),
  update: (body: object, options?: Traced) => dataOf(http.put(`${root}/update`, body, options)),
  updateStatus: (id: Id, status: number) =>
    dataOf(http.put(`${root}/update-status`, undefined, { params: { id, status } })),
})

export type BillApi = ReturnType<typeof createBillApi>
