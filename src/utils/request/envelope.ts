import { formRecordNormaliser } from '@/domain/form/normalize'
import { isStanding } from '@/domain/form/record'
import { isBlank, isRecord } from '@/domain/values'
import type { PreparedCall } from './types'

export const isSuccessCode = (code: number) => code === 0 || code === 200

/** Whether the server itself has written a reply's body, and not something on the way to it. */
export const isEnvelope = (body: unknown) => isRecord(body) && ('code' in body || 'data' in body)

/** The `code` of a reply's body as a number, else the fallback. */
export const bodyCode = (body: unknown, fallback = 200): number =>
  isRecord(body) && !isBlank(body.code) ? Number(body.code) : fallback

/** The two ways in which the server wraps a page. */
export function pageIn(data: unknown): { rows: unknown[]; total: unknown } | undefined {
  if (!isRecord(data)) return undefined
  if (Array.isArray(data.records)) return { rows: data.records, total: data.total || data.records.length }
  return Array.isArray(data.list) ? { rows: data.list, total: data.total || 0 } : undefined
}

const servesForms = (path: string) => path.startsWith('/form/') || path.startsWith('/car/condition')

/** A successful body as callers get it: `code` 200, lists under `rows` and `total`, forms in one shape. */
export function toEnvelope(body: unknown, { path, shape }: PreparedCall): unknown {
  if (!isRecord(body)) return body
  const { data } = body
  const page = pageIn(data)
  const bareList = shape.rowsFromData && Array.isArray(data) && { rows: data, total: data.length }
  const envelope: Record<string, unknown> = { ...body, code: 200, ...bareList, ...page }
  // A reversed record must not hide the one that has taken its place.
  if (page && shape.firstRow)
    envelope.data = page.rows.find((row) => isRecord(row) && isStanding(row)) ?? page.rows[0] ?? null

  if (servesForms(path)) {
    if (Array.isArray(envelope.rows))
      envelope.rows = envelope.rows.map((row) => formRecordNormaliser(row, true))
    if (isRecord(envelope.data) && !pageIn(envelope.data)) envelope.data = formRecordNormaliser(envelope.data)
  }
  return envelope
}
