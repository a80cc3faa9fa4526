import { BillStatus } from '@/domain/erp/erpAudit'
import type { Identified } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { attempt } from '@/utils/attempt'
import type { ErpResource } from '../resource'

/**
 * The record behind an edit page. An edit sends the whole record, and would take back what somebody else has changed
 * since it was opened. `toBody` gives what an edit that changes nothing would send.
 */
export function useStoredRecord<Item extends Identified & { status?: unknown }>(
  { api, wording }: ErpResource<Item>,
  toBody: (record: Partial<Item>) => object,
) {
  let opened: Partial<Item> = {}
  let sent = ''

  const contentOf = (record: Partial<Item>) => JSON.stringify(toBody(record))

  /** Undefined when there is no such record, or it cannot be read. */
  async function read(id: Id): Promise<Item | undefined> {
    const { value: record } = await attempt(api.get(id))
    return record && Object.keys(record).length > 0 ? { ...record, id: record.id ?? id } : undefined
  }

  /** Empty unless the record has been audited. */
  const auditedText = ({ status }: Item) =>
    Number(status) === BillStatus.audited ? (wording.audited ?? tr('已审核单据不可编辑')) : ''

  /** Why the edit may not go out now, or the empty text. */
  async function staleText(id: Id, body: object) {
    const current = await read(id)
    if (!current) return tr('无法确认记录的状态，修改未提交，请稍后重试')
    if (auditedText(current)) return auditedText(current)
    // An edit without an answer may have been stored all the same.
    const isKnown = [contentOf(opened), sent].includes(contentOf(current))
    if (!isKnown) return tr('记录已被更新，修改未提交。请重新打开后再修改')
    opened = current
    sent = JSON.stringify(body)
    return ''
  }

  return { read, auditedText, staleText, noteOpened: (record: Item) => void (opened = record) }
}
