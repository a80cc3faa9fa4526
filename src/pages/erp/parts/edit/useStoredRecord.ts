import { BillStatus } from '@/domain/erp/erpAudit'
import type { Identified } from '@/domain/erp/records'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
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
  /** An edit without an answer may have been stored all the same. */
  let sent = ''

  /** Only the server numbers a new row. */
  const textOf = (body: object) =>
    JSON.stringify(body, (field, value) => (field === 'id' ? undefined : value))
  const contentOf = (record: Partial<Item>) => textOf(toBody(record))
  const isKnown = (record: Item) => [contentOf(opened), sent].includes(contentOf(record))

  /** Undefined when there is no such record, or the user may not read it. */
  async function read(id: Id) {
    const record = await api.get(id)
    return record && Object.keys(record).length > 0 ? { ...record, id: record.id ?? id } : undefined
  }

  /** Empty unless the record has been audited. */
  const auditedText = ({ status }: Item) =>
    Number(status) === BillStatus.audited ? (wording.audited ?? tr('已审核单据不可编辑')) : ''

  function staleText(current?: Item) {
    if (!current) return tr('无法确认记录的状态，修改未提交，请稍后重试')
    return (
      auditedText(current) || (isKnown(current) ? '' : tr('记录已被更新，修改未提交。请重新打开后再修改'))
    )
  }

  /** Whether the edit may go out now. The user is told why not. */
  async function isUnchanged(id: Id, body: object) {
    const { ok, value: current } = await attempt(read(id))
    const refusal = ok && staleText(current)
    if (refusal) showToast(refusal)
    if (!current || refusal) return false
    opened = current
    sent = textOf(body)
    return true
  }

  return { read, auditedText, isUnchanged, noteOpened: (record: Item) => void (opened = record) }
}
