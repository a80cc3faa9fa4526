import { isEmpty, isRecord } from '@/domain/values'
import { pageIn } from './envelope'
import type { ApiResponse, PageResult } from './types'

/** A copy of the reply that surely has `rows` and `total`. The rows may come as `data`, or in place of the reply. */
export function withRows<Row, Data = unknown>(
  reply?: Partial<PageResult<Row, Data>> | null,
): PageResult<Row, Data> {
  const fields = isRecord(reply) ? reply : {}
  const rows = [reply, fields.rows, fields.data].find(Array.isArray) ?? []
  return { total: rows.length, ...fields, rows } as PageResult<Row, Data>
}

/**
 * The record that a read found, or null. A read that found nothing or was refused still resolves:
 * with null, an empty list, an empty page or a record that holds nothing.
 */
export function recordOf<Data>(reply?: Pick<ApiResponse<Data>, 'data'> | null): NonNullable<Data> | null {
  const data = reply?.data
  return isRecord(data) && !pageIn(data) && !Object.values(data).every(isEmpty) ? data : null
}
