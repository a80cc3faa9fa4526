/*
 * Follows a car change from the blank form to the body that is sent: its checks, total, type
 * label, drafts and final fields. `answers` is the shared script: each entry pairs a message with
 * the fields that settle it, so its order must match that of `changeChecks`. `complete` lays all
 * the answers over a blank form, and later tests vary that result.
 */
import { describe, expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { pay } from '@/testing/handover'
import {
  blankChange,
  buildChangeBody,
  getChangeTotal,
  getChangeTypeLabel,
  packChangeDraft,
  reopenChange,
  unpackChangeDraft,
  type ChangeEntry,
} from './change'
import { changeChecks } from './changeChecks'

const filled = (...changes: Partial<ChangeEntry>[]): ChangeEntry => Object.assign(blankChange(), ...changes)

/** Each answer with the message that asks for it, in the order of the checks. */
const answers: [string, Partial<ChangeEntry>][] = [
  ['请选择订单号', { orderId: 'A1' }],
  ['请选择换车类型', { changeType: 99, changeTypeName: '  ' }],
  ['请输入自定义换车类型', { changeType: 0 }],
  ['请选择换车时间', { changeTime: '2026-03-01 10:20:00' }],
  ['请选择是否更换ETC卡', { isChangeEtc: 1 }],
  ['请选择原ETC卡号', { etcNumber: '101' }],
  ['请选择新ETC卡号', { changeEtcNumber: ' 101 ' }],
  ['新旧ETC卡号不能相同', { changeEtcNumber: '102' }],
  ['请输入ETC卡金额', { etcMoney: 0 }],
  ['请上传原ETC卡照片', { etcCardPhoto: ['a'] }],
  ['请选择新车牌号', { changeCarId: 2 }],
  ['请上传新ETC卡照片', { changeEtcCardPhoto: ['a'], isAddProject: 1, projectContent: ' ' }],
  ['追加项目内容', { projectContent: 'Towing' }],
  ['追加项目金额', { addProjectMoney: '1500', totalMoney: 1500 }],
  ['请选择支付方式', { payDetails: [pay(1, '1000'), pay(6, '400')] }],
  ['收款金额与总金额不一致', { payDetails: [pay(1, '1000'), pay(6, '500')] }],
  ['请上传收款凭证', { payPhoto: ['a'] }],
]

/**
 * Some answers are wrong first tries that a later one overwrites: changeEtcNumber ends as "102",
 * changeType as 0 and the second pay row as 500, which brings the rows to the total of 1500.
 */
const complete = (changes: Partial<ChangeEntry> = {}) =>
  filled(...answers.map(([, answer]) => answer), changes)

it('asks for one thing after another', () => {
  const form = filled()
  for (const [text, answer] of answers) {
    // The message must come up before its answer is assigned; an entry out of order fails here.
    expect(firstFailure(changeChecks, form, blankChange())?.text).toBe(text)
    Object.assign(form, answer)
  }
  expect(firstFailure(changeChecks, form)).toBeUndefined()
})

it('refuses a negative share, which the sum passes over', () => {
  // Only the 1500 counts towards the sum, which then equals the total, so the sign needs a check
  // of its own.
  const form = complete({ payDetails: [pay(1, '1500'), pay(6, '-500')] })
  expect(firstFailure(changeChecks, form)?.text).toBe('收款金额不能为负数')
})

// The total must be exactly 3300.3, while plain floating-point addition of 1100.1 and 2200.2 falls
// just short of it.
it.each([
  [1, 3300.3],
  [0, 1100.1],
  [null, 1100.1],
])('counts the add-on only while it is chosen (%s)', (isAddProject, total) => {
  const amounts = { etcMoney: '1100.1', addProjectMoney: '2200.2' }
  expect(getChangeTotal(complete({ ...amounts, isAddProject }))).toBe(total)
})

it('leaves a filed total alone until a charge is changed', () => {
  const filed = complete({ totalMoney: 5000 })
  // A remark is no part of the sum, so the filed 5000 stands although its parts give 1500. A new
  // add-on price changes the sum, and the parts count again: 0 + 1600.
  expect(getChangeTotal({ ...filed, remark: 'Towed' }, filed)).toBe(5000)
  expect(getChangeTotal({ ...filed, addProjectMoney: '1600' }, filed)).toBe(1600)
})

// A blank type must not be read as 0, which is the accident type.
it.each([
  [null, null, '未选择'],
  ['', null, '未选择'],
  [7, null, '未选择'],
  [0, 'x', '事故换车'],
  ['2', null, '客投换车'],
  [99, ' Recall ', 'Recall'],
  [99, ' ', '自定义换车'],
])('names the type %j (%j) %s', (type, name, label) => {
  expect(getChangeTypeLabel(type, name)).toBe(label)
})

describe('the ETC answer', () => {
  // An amount of 0 and an empty number are no sign of a swap, so the question is left open, not
  // answered with 0.
  it.each<[Partial<ChangeEntry>, number | null]>([
    [{ etcMoney: 0, etcNumber: '' }, null],
    [{ etcMoney: 1 }, 1],
    [{ changeEtcNumber: '102' }, 1],
    [{ changeEtcCardPhoto: ['a'] }, 1],
  ])('of a record with %j is %s', (fields, isChangeEtc) => {
    expect(reopenChange(filled(fields)).isChangeEtc).toBe(isChangeEtc)
  })

  it('is kept beside the record in a draft, and derived for an older draft', () => {
    const draft = packChangeDraft(complete({ isChangeEtc: 0 }))
    expect(draft.params).not.toHaveProperty('isChangeEtc')
    // The stored answer 0 wins over the card fields in `params`, which are emptied on reopening.
    const restored = unpackChangeDraft({ ...filled(), ...draft })
    expect(restored).toMatchObject({ orderId: 'A1', isChangeEtc: 0, etcNumber: null, etcCardPhoto: [] })
    expect(restored).not.toHaveProperty('params')
    // With no answer beside it, the record's card data makes it read as 1.
    expect(unpackChangeDraft(filled(draft.params))).toMatchObject({ isChangeEtc: 1, etcNumber: '101' })
  })
})

// The lone pay row has no amount of its own and goes out with the whole 1500. Declining the swap
// clears the card numbers to null on a new record, but to the empty text on one that has an id.
it.each<[Partial<ChangeEntry>, Partial<ChangeEntry>]>([
  [{}, { changeTypeName: null, addProjectMoney: '1500', payDetails: [pay(1, '1000'), pay(6, '500')] }],
  [{ changeType: 99, changeTypeName: ' Recall ' }, { changeTypeName: 'Recall' }],
  [{ payDetails: [pay(6)] }, { payDetails: [pay(6, 1500)] }],
  [{ isAddProject: 0 }, { projectContent: null, addProjectMoney: 0 }],
  [{ isChangeEtc: 0 }, { etcNumber: null, changeEtcNumber: null, etcMoney: 0, changeEtcCardPhoto: [] }],
  [
    { isChangeEtc: 0, id: 7 },
    { etcNumber: '', changeEtcNumber: '' },
  ],
])('sends %j as %j', (changes, sent) => {
  const body = buildChangeBody(complete(changes))
  expect(body).toMatchObject(sent)
  expect(body).not.toHaveProperty('isChangeEtc')
})
