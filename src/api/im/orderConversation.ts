import type { OrderConversationEntry } from '@/domain/order/conversation'
import type { Id } from '@/domain/values'
import { apiPath, http, orIfRefused, type CallOptions, type RequestOptions } from '@/utils/request'
import { unlessOff } from './unlessOff'

export interface OrderVerification {
  orderId?: string
  customerId?: Id
  customerName?: string
  phone?: string
  email?: string
}

export interface OrderFormPdf {
  formType: string
  formId: Id
  fileUrl: string
  fileName: string
  fileSize: number
  fileType: string
}

const ask = (url: string, options?: Partial<RequestOptions>) =>
  unlessOff({ data: null }, () => http.record<OrderConversationEntry>(url, options))

export const getConversationByOrder = (orderId: string) => ask(apiPath`/im/conversations/order/${orderId}`)

export const getOrderConversationEntry = (orderId: string, options?: CallOptions) =>
  ask(apiPath`/im/conversations/order/${orderId}/entry`, options)

export const getAssignedDriverJoinStatus = (orderId: string, options?: CallOptions) =>
  ask(apiPath`/im/conversations/order/${orderId}/driver-join-status`, options)

export const joinAssignedDriverOrderConversation = (orderId: string) =>
  ask(apiPath`/im/conversations/order/${orderId}/join-assigned-driver`, { method: 'post' })

export const sendOrderFormPdfToGroup = (pdf: OrderFormPdf) =>
  unlessOff({ data: null }, () => http.post('/im/order/form-pdf/send', pdf))

/** `data` is null when the order is unknown or the read was refused. */
export const verifyOrder = (orderId: string) =>
  orIfRefused(
    http.record<OrderVerification>(apiPath`/im/order/verify/${orderId}`, { bareKeys: ['orderId'] }),
    { data: null },
  )
