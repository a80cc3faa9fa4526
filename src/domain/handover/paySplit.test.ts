import { describe, expect, it } from 'vitest'
import { formRecordNormaliser } from '@/domain/form/normalize'
import { toText } from '@/domain/values'
import { dice, pay as row } from '@/testing/handover'
import { buildSubmitPayDetails, isPayPhotoRequired, payChecks } from './payment'
import { autoPaySplit, simplePaySplit, type PaySplitRules } from './paySplit'
import type { PayDetail } from './types'

const [CASH, QR, POS, DEBT] = [1, 2, 3, 6]

function till(rules: PaySplitRules, total: number, rows: PayDetail[] = []) {
  const steps = {
    tap(payType: number) {
      rows = rules.togglePayType(rows, row(payType), total)
      return steps
    },
    type(payType: number, text: string) {
      rows = rules.handlePayAmountInput(rows, payType, text, total)
      return steps
    },
    /** Like `type`, but as fingers do it: a Backspace for each character, then key after key. */
    typeByKeys(payType: number, text: string) {
      const shown = () => toText(rows.find((entry) => entry.payType === payType)?.amount)
      for (let keys = shown().length; keys > 0; keys--) steps.type(payType, shown().slice(0, -1))
      for (const key of text) steps.type(payType, shown() + key)
      return steps
    },
    total(next: number) {
      total = next
      rows = rules.followTotal(rows, total)
      return steps
    },
    amounts: () => rows.map(({ amount }) => amount),
    auto: () => rows.find(({ isAutoFilled }) => isAutoFilled)?.payType,
    form: () => ({ totalMoney: total, payDetails: rows, payPhoto: [] }),
    sent: () => buildSubmitPayDetails(steps.form()).map(({ amount }) => amount),
  }
  return steps
}

/** A tap on a pay type, an amount typed into one, or a new total. */
type Step = number | [payType: number, text: string] | { total: number }

describe('the auto-remainder split', () => {
  it.each<[string, Step[], amounts: (number | string)[], auto: number]>([
    ['corrects one of two', [CASH, DEBT, [CASH, '1000'], [CASH, '500']], [500, 1700], DEBT],
    [
      'corrects one of three',
      [CASH, QR, DEBT, [CASH, '500'], [QR, '700'], [CASH, '800']],
      [800, 700, 700],
      DEBT,
    ],
    ['leaves an emptied row empty', [CASH, DEBT, [CASH, '1000'], [CASH, '']], ['', 2200], DEBT],
    [
      'lets no emptied row take a new total',
      [CASH, DEBT, [CASH, '9'], [CASH, ''], { total: 3000 }],
      ['', 3000],
      DEBT,
    ],
    ['adds what is charged later to the row chosen last', [DEBT, QR, { total: 3000 }], ['', 3000], QR],
    ['takes what is charged no longer off that row', [DEBT, QR, { total: 2000 }], ['', 2000], QR],
    [
      'keeps what is typed before there is a total',
      [{ total: 0 }, CASH, DEBT, [CASH, '1000'], { total: 2200 }],
      [1000, 1200],
      DEBT,
    ],
    ['holds an amount to what is left', [CASH, DEBT, [CASH, '25000']], [2200, 0], DEBT],
    ['takes the remainder from the row that is typed in', [DEBT, CASH, [CASH, '500']], [1700, 500], DEBT],
    ['gives it to an empty row first', [CASH, QR, DEBT, [CASH, '500'], [DEBT, '900']], [500, 800, 900], QR],
    [
      'takes no emptied row for a typed one',
      [CASH, [CASH, '1000'], QR, DEBT, [DEBT, '700']],
      [1500, '', 700],
      CASH,
    ],
    ['gives it to the only empty row left', [CASH, QR, DEBT, [CASH, '500'], DEBT], [500, 1700], QR],
    ['keeps text that is no amount', [CASH, DEBT, [CASH, '5,00']], ['5,00', 2200], DEBT],
  ])('%s, typed at once or key by key', (_, steps, amounts, auto) => {
    for (const way of ['type', 'typeByKeys'] as const) {
      const pay = till(autoPaySplit(), 2200)
      for (const step of steps) {
        if (typeof step === 'number') pay.tap(step)
        else if (Array.isArray(step)) pay[way](...step)
        else pay.total(step.total)
      }
      expect([pay.amounts(), pay.auto()], way).toEqual([amounts, auto])
    }
  })

  it('changes by a key only the row that is typed in and the one that takes the remainder', () => {
    const { roll, oneOf } = dice(7)
    const pay = till(autoPaySplit(), 5000).tap(CASH).tap(QR).tap(POS).tap(DEBT)
    for (let step = 0; step < 500; step++) {
      const before = pay.form().payDetails
      const payType = oneOf(CASH, QR, POS, DEBT)
      pay.type(payType, oneOf('', `${roll(9)}`, `${roll(6000)}`))
      const others = pay.form().payDetails.filter((entry) => !entry.isAutoFilled && entry.payType !== payType)
      for (const { amount, ...entry } of others)
        expect(before.find((earlier) => earlier.payType === entry.payType)?.amount).toBe(amount)
    }
  })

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

  it('follows a new total, and fails the sum check when the typed amounts alone exceed it', () => {
    const pay = till(autoPaySplit(), 10000).tap(CASH).tap(QR).type(CASH, '3000')
    expect(pay.total(12000).amounts()).toEqual([3000, 9000])
    expect(pay.total(2000).amounts()).toEqual([3000, 0])
    expect(payChecks.sum.fails(pay.form())).toBe(true)
  })

  it('keeps to the total while a third row stands empty, and has no remainder row once that is dropped', () => {
    const pay = till(autoPaySplit(), 9000).tap(CASH).tap(QR).tap(POS)
    expect(pay.type(CASH, '1').type(CASH, '1000').amounts()).toEqual([1000, '', 8000])
    expect(pay.type(QR, '2000').tap(POS).auto()).toBeUndefined()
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

  it('corrects one filed amount after another without undoing the first', () => {
    const filed = [row(CASH, 6000), row(QR, 4000), row(POS, 2000), row(DEBT, 3000)]
    const pay = till(autoPaySplit({ keepsCollected: true }), 15000, filed).type(CASH, '5500')
    expect(pay.amounts()).toEqual([5500, 4500, 2000, 3000])
    expect(pay.type(QR, '4000').amounts()).toEqual([5500, 4000, 2500, 3000])
    expect(pay.type(POS, '2000').amounts()).toEqual([5500, 4000, 2000, 3500])
    expect(pay.sent()).toEqual([5500, 4000, 2000, 3500])
  })

  it('gives an amount that was held back what becomes free, and leaves a typed 0 alone', () => {
    const open = (total: number, ...amounts: number[]) =>
      till(
        autoPaySplit({ zeroIsEmpty: true, isFiled: true }),
        total,
        [CASH, QR, POS].map((payType, index) => row(payType, amounts[index])),
      )
    const held = open(5500, 4000, 500, 1000).type(CASH, '5000').type(QR, '0').type(POS, '500')
    expect(held.amounts()).toEqual([5000, '', 500])
    expect(open(15000, 6000, 4000, 5000).type(CASH, '0').type(QR, '4000').amounts()).toEqual([
      '',
      4000,
      11000,
    ])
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

  it('keeps a part of the total that was filed through a second choice that is taken back', () => {
    const pay = till(simplePaySplit, 5140, [row(CASH, 2000)])
    const filed = pay.form()
    expect(pay.tap(QR).amounts()).toEqual([2000, ''])
    expect(buildSubmitPayDetails(pay.tap(QR).form(), filed)).toEqual(filed.payDetails)
    expect(buildSubmitPayDetails(pay.tap(CASH).tap(CASH).form(), filed)).toEqual([row(CASH, 5140)])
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
