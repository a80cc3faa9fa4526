/*
 * Pins down the rules of an accident report: what is asked for and in which order, how the
 * collected money is sent, which status an edit leads to, how the stages follow each other, and
 * when a note or an estimate is refused. The cases build on one filled-in report and change just
 * the fields they are about, so a refusal can be traced to those fields.
 */
import { describe, expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { accidentEditStatus, accidentPayload, blankAccident, type AccidentForm } from './accident'
import { accidentChecks } from './accidentChecks'
import { estimateRefusal, noteRefusal } from './accidentEstimate'
import { stageActions, stageLabel } from './accidentStages'

/**
 * Builds pay details in yen from pairs of pay type and amount; without pairs the list is empty.
 */
const paid = (...amounts: [payType: number, amount: string][]) =>
  amounts.map(([payType, amount]) => ({ label: '', payType, amount, currency: 'JPY' }))

/**
 * The keys stand in the order of the checks, since the first test fills them in one by one in this
 * order.
 */
const described = {
  orderId: 'A1',
  accidentType: 1,
  carId: 3,
  accidentTime: '2026-01-02 03:04:05',
  accidentDescription: 'scratch',
  accidentAddress: 'Narita',
  accidentMoney: '5000',
  insuranceType: 1,
  accidentPayType: 1,
}

const report = (fields: Partial<AccidentForm>): AccidentForm => ({
  ...blankAccident(),
  ...described,
  ...fields,
})

/**
 * The text of the first check that fails, or undefined when the report passes.
 */
const refusal = (form: AccidentForm, isAdvanced = true) =>
  firstFailure(accidentChecks(form, isAdvanced), form)?.text

describe('the checks of a report', () => {
  it('ask for one thing after another', () => {
    const form = { ...blankAccident(), needJianJiShu: true }
    const answers = { ...described, inspectionCertPhoto: ['a'], payDetails: paid([1, '']), payPhoto: ['b'] }
    // The refusal is read before its field is filled in, so each text belongs to the field that
    // was still missing. Twelve answers therefore give the twelve texts below.
    const asked = Object.entries(answers).map(([field, value]) => {
      const text = refusal(form)
      Object.assign(form, { [field]: value })
      return text
    })
    expect(asked).toEqual([
      '请输入订单号',
      '请选择事故类型',
      '请选择车辆',
      '请选择事故发生日期',
      '请输入事故经过',
      '请输入事故发生地址',
      '请输入付款金额',
      '请选择保险类型',
      '请选择事故付款',
      '勾选"需要见积书"后，请上传车检证',
      '请选择收款方式',
      '请上传收款凭证',
    ])
    // The blank amount of the lone pay type does not stop the report.
    expect(refusal(form)).toBeUndefined()
  })

  // The amount loses its fraction before the comparison, the shares do not: 5000.5 matches 3000 +
  // 2000, while 3000 + 2000.5 does not match 5000. A blank share adds nothing, and an amount of 0
  // needs no pay type.
  it.each([
    ['0', paid(), true],
    ['5000', paid([1, '3000'], [2, '2000']), true],
    ['5000.5', paid([1, '3000'], [2, '2000']), true],
    ['5000', paid([1, '5000'], [2, '']), true],
    ['5000', paid([1, '3000'], [2, '2000.5']), false],
    ['0', paid([1, '100'], [2, '']), false],
  ])('take %s paid as %j: %s', (accidentMoney, payDetails, passes) => {
    // The receipt is there so that the check for proof, which comes before the sum, does not
    // answer first.
    const text = refusal(report({ accidentMoney, payDetails, payPhoto: ['a'] }))
    expect(text).toBe(passes ? undefined : '付款金额与收款金额不一致')
  })

  it('refuse a negative share, which the sum passes over', () => {
    // Counted in, -500 would make the sum 4500, and the sum check, which runs before the one for
    // negatives, would give its own text.
    const payDetails = paid([1, '5000'], [2, '-500'])
    expect(refusal(report({ payDetails, payPhoto: ['a'] }))).toBe('收款金额不能为负数')
  })

  it('want no proof of a debt, and no certificate while estimates are switched off', () => {
    // Pay type 6 is the debt: the report passes although `payPhoto` is empty. The `false` switches
    // estimates off, so `needJianJiShu` asks for no certificate.
    expect(refusal(report({ payDetails: paid([6, '']), needJianJiShu: true }), false)).toBeUndefined()
  })

  it('are skipped for a filed report with repair details', () => {
    // An id together with repair details means the case is being closed, so even an otherwise
    // blank report passes.
    expect(refusal({ ...blankAccident(), id: 1, repairDetails: ['a'] })).toBeUndefined()
  })
})

// The filed report has 3000 collected of 5000. An edit of the remark keeps the 3000, while a new
// amount or a changed share makes the lone pay type take the whole amount again. Closing the case
// keeps the 3000 even though the amount is now 6000.
it('gives a lone pay type the whole amount, except for what was collected of it before', () => {
  const filed = report({ payDetails: paid([1, '3000']) })
  const sent = (changes: Partial<AccidentForm>) => accidentPayload({ ...filed, ...changes }, filed).payDetails
  expect(accidentPayload(filed).payDetails).toEqual(paid([1, '5000']))
  expect(sent({ remark: 'Towed' })).toEqual(paid([1, '3000']))
  expect(sent({ accidentMoney: '6000' })).toEqual(paid([1, '6000']))
  expect(sent({ payDetails: paid([1, '']) })).toEqual(paid([1, '5000']))
  expect(sent({ id: 1, repairDetails: ['a'], accidentMoney: '6000' })).toEqual(paid([1, '3000']))
})

// Without an invoice or a closing, the new status depends on the loaded one: 3 becomes 4, and 2
// becomes 0. An invoice, or repair details on a report with an id, gives 2 whatever was loaded.
it.each([
  [3, {}, 4],
  [2, {}, 0],
  [3, { feeInvoice: ['a'] }, 2],
  [0, { repairDetails: ['a'] }, 2],
])('files a report of status %i, edited to hold %j, as %i', (loaded, fields, sent) => {
  expect(accidentEditStatus(loaded, report({ id: 1, ...fields }))).toBe(sent)
})

// A stage may come as a number or as text, like the '2' here. Null matches no stage, so it reads
// as a dash and offers no action.
it.each([
  [1, '待见积书', []],
  [
    '2',
    '对客结束',
    [
      { bizStage: 6, needCompanyClaim: false },
      { bizStage: 3, needCompanyClaim: true },
    ],
  ],
  [3, '待提交我司保险公司', [{ bizStage: 4 }]],
  [4, '保险公司理赔处理中', [{ bizStage: 5 }]],
  [5, '理赔完成待归档', [{ bizStage: 6, needCompanyClaim: false }]],
  [6, '已归档', []],
  [null, '-', []],
])('stage %j reads %s and leads on', (stage, label, changes) => {
  expect([stageLabel(stage), stageActions(stage).map(({ change }) => change)]).toEqual([label, changes])
})

// Null means that no estimate is asked for, so the text is required; an empty list means that one
// is asked for but not attached, and then either of the two will do. Text does not excuse a bad
// attachment list.
it.each([
  ['', null, '请输入后续动态内容'],
  ['', [], '请输入后续动态内容或上传见积书'],
  ['text', ['a.pdf', 'b.pdf'], '只允许上传一个PDF'],
  ['', ['a.pdf'], ''],
  ['text', [], ''],
])('a note of %j with the estimate %j is refused with %j', (text, estimate, expected) => {
  expect(noteRefusal(text, estimate)).toBe(expected)
})

it('takes an estimate for changed when its files or their order differ', () => {
  // The empty entry is dropped before the comparison, so the first list below counts as unchanged.
  const record = report({ jianJiShuPhoto: ['a.jpg', '', 'b.jpg'] })
  expect(estimateRefusal(record, ['a.jpg', 'b.jpg'])).toBe('见积书未发生变化')
  expect(estimateRefusal(record, ['b.jpg', 'a.jpg'])).toBe('')
  expect(estimateRefusal(record, [])).toBe('')
})
