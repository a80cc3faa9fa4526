import { describe, expect, it } from 'vitest'
import { formRecordNormaliser } from '@/domain/form/normalize'
import { pay as row } from '@/testing/handover'
import { buildSubmitPayDetails, isPayPhotoRequired, payChecks } from './payment'
import { autoPaySplit, simplePaySplit, type PaySplitRules } from './paySplit'
import type { PayDetail } from './types'

const [CASH, QR, POS, DEBT] = [1, 2, 3, 6]

function till(rules: PaySplitRules, total: number, recorded: PayDetail[] = []) {
  let split = rules.open(recorded, total)
  const steps = {
    tap(payType: number) {
      split = rules.togglePayType(split, row(payType), total)
      return steps
    },
    type(payType: number, text: string) {
      split = rules.handlePayAmountInput(split, payType, text, total)
      return steps
    },
    total(next: number) {
      total = next
      split = rules.followTotal(split, total)
      return steps
    },
    amounts: () => split.rows.map(({ amount }) => amount),
    auto: () => split.autoFillPayType,
    form: () => ({ totalMoney: total, payDetails: split.rows, payPhoto: [] }),
    sent: () => buildSubmitPayDetails(steps.form()).map(({ amount }) => amount),
  }
  return steps
}

describe('the auto-remainder split', () => {
  it('gives the remainder to the type chosen last and caps what is typed', () => {
    const pay = till(autoPaySplit(), 10000)
    expect(pay.tap(CASH).amounts()).toEqual([10000])
    expect(pay.tap(QR).amounts()).toEqual(['', 10000])
    expect(pay.type(CASH, '12000').amounts()).toEqual([10000, 0])
    expect(pay.type(CASH, '-5').amounts()).toEqual([0, 10000])
    expect(pay.type(CASH, '3000').amounts()).toEqual([3000, 7000])
    expect(pay.tap(POS).sent()).toEqual([3000, '', 7000])
    expect(pay.type(QR, '2000').amounts()).toEqual([3000, 2000, 5000])
    expect(pay.type(QR, '9000').amounts()).toEqual([3000, 7000, 0])
  })

  it('hands the remainder over when its own row is edited or another is emptied', () => {
    const pay = till(autoPaySplit(), 10000).tap(CASH).tap(QR)
    expect(pay.type(QR, '4000').amounts()).toEqual([6000, 4000])
    expect(pay.auto()).toBe(CASH)
    expect(pay.type(QR, '').amounts()).toEqual([6000, 4000])
    expect(pay.auto()).toBe(QR)
  })

  it('follows a new total, and fails the sum check when the typed amounts alone exceed it', () => {
    const pay = till(autoPaySplit(), 10000).tap(CASH).tap(QR).type(CASH, '3000')
    expect(pay.total(12000).amounts()).toEqual([3000, 9000])
    expect(pay.total(2000).amounts()).toEqual([3000, 0])
    expect(payChecks.sum.fails(pay.form())).toBe(true)
  })

  it('keeps to the total while a third row stands empty, and has no remainder row once that is dropped', () => {
    const pay = till(autoPaySplit(), 9000).tap(CASH).tap(QR).tap(POS)
    expect(pay.type(CASH, '1').type(CASH, '1000').amounts()).toEqual([1000, '', 8000])
    expect(pay.type(QR, '2000').tap(POS).auto()).toBeNull()
    expect(payChecks.sum.fails(pay.form())).toBe(true)
  })

  it.each([
    [{}, [0, 10000]],
    [{ keepsCollected: true }, [0, 10000]],
    [{ zeroIsEmpty: true }, ['', 10000]],
  ])('never sends the old amount of a row brought to nothing (%o)', (options, sent) => {
    const pay = till(autoPaySplit(options), 10000, [row(CASH, 3000), row(QR, '7000')])
    expect(pay.type(QR, '10000').sent()).toEqual(sent)
  })

  it('shares out an amount with decimals to the last of them', () => {
    const pay = till(autoPaySplit(), 1100.1 + 2200.2)
      .tap(CASH)
      .tap(QR)
    expect(pay.type(CASH, '1100.1').amounts()).toEqual([1100.1, 2200.2])
    expect(pay.total(0.3).type(CASH, '0.1').amounts()).toEqual([0.1, 0.2])
  })

  it('leaves collected amounts alone until the user moves them', () => {
    const rules = autoPaySplit({ keepsCollected: true })
    const pay = till(rules, 10000, [row(CASH, 10000)]).total(12000)
    expect(pay.amounts()).toEqual([10000])
    expect(pay.sent()).toEqual([12000])
    expect(pay.tap(QR).amounts()).toEqual([10000, 2000])
    expect(pay.total(15000).amounts()).toEqual([10000, 2000])
  })

  it.each([null, 0])('leaves a filed amount of %s alone until the user moves it or the total', (empty) => {
    const open = () => till(autoPaySplit({ isFiled: true }), 5000, [row(CASH, 1000), row(QR, empty)])
    expect(open().total(9000).total(5000).amounts()).toEqual([1000, empty])
    expect(open().type(CASH, '2000').amounts()).toEqual([2000, 3000])
  })
})

describe('the simple split', () => {
  it('empties the amounts on the second choice only, and keeps the typed text', () => {
    const pay = till(simplePaySplit, 1500, [row(CASH, 1500)])
    expect(pay.tap(QR).amounts()).toEqual(['', ''])
    expect(payChecks.sum.fails(pay.type(CASH, '1000').type(QR, '400').form())).toBe(true)
    expect(pay.type(QR, '500').tap(POS).sent()).toEqual(['1000', '500', ''])
    expect(payChecks.sum.fails(pay.form())).toBe(false)
    expect(pay.tap(POS).tap(QR).sent()).toEqual([1500])
  })

  it.each([
    [3300.3, ['1100.1', '2200.2'], false],
    [3300.3, ['1100.1', '2200.1'], true],
  ])('of %d into %j is refused: %s', (total, [cash = '', qr = ''], isRefused) => {
    const pay = till(simplePaySplit, total).tap(CASH).tap(QR).type(CASH, cash).type(QR, qr)
    expect(payChecks.sum.fails(pay.form())).toBe(isRefused)
  })
})

describe('pay entries', () => {
  it.each([
    [5000, [DEBT], false],
    [5000, [DEBT, CASH], true],
    [0, [CASH], false],
  ])('a total of %i paid by %j needs a proof: %s', (totalMoney, types, needed) => {
    expect(isPayPhotoRequired({ totalMoney, payDetails: types.map((type) => row(type)) })).toBe(needed)
  })

  it('arrive as one a pay type, with all that was taken by it', () => {
    const payDetails = JSON.parse('[{"payType":1,"amount":1},{},{"payType":2},{"payType":"1","amount":9},{}]')
    const arrived = [{ payType: 1, amount: 10 }, {}, { payType: 2 }, {}]
    expect(formRecordNormaliser({ payDetails })).toHaveProperty('payDetails', arrived)
  })
})
