import { toRecord } from '@/domain/values'
import type { PreparedCall } from './types'

export const success = (data: unknown) => ({ code: 200, msg: 'success', data })

export const emptyPage = () => ({ ...success({ list: [], total: 0 }), rows: [], total: 0 })

function emptyAnswer({ path, shape }: PreparedCall) {
  if (shape.page || /\/page(\/|$)/.test(path)) return emptyPage()
  if (shape.rowsFromData || /\/(list|tree|simple-list|optionselect)$/.test(path)) {
    return { ...success([]), rows: [], total: 0 }
  }
  return success(/\/(get|detail)$|\/by\//.test(path) ? null : [])
}

/** A read that the user may not make holds nothing, in the shape that its path implies. Only `request` resolves with it. */
export const refusedReadAnswer = (call: PreparedCall, body: unknown) => ({
  ...emptyAnswer(call),
  refused: true,
  reason: toRecord(body).msg,
})
