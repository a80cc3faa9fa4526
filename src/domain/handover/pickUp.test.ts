import { describe, expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { cloneData, sumOf, type Amount } from '@/domain/values'
import { dice, pay } from '@/testing/handover'
import {
  addCustomEquipment,
  checkUpperNum,
  computeTotalMoney,
  offerEquipment,
  toggleEquipment,
} from './equipment'
import { autoPaySplit, simplePaySplit } from './paySplit'
import {
  blankPickUp,
  buildPickUpBody,
  buildPickUpUpdateBody,
  isReturnedElsewhere,
  reopenPickUp,
} from './pickUp'
import { editPickUpChecks, newPickUpChecks, repricedPickUpChecks } from './pickUpChecks'
import { getSyncLatestReturnTimeSummary } from './correction'
import type { EquipmentItem, PickUpForm } from './types'

/** Each answer with the message that asks for it, in the order of the checks. */
const answers: [string, Partial<PickUpForm>][] = [
  ['位置信息不完整', { pickUpLocation: 'Naha' }],
  ['请上传行驶证件', { documents: ['a'] }],
  ['请选择车辆现状', { vehicle: 'Intact' }],
  ['请上传车辆照片', { photo: ['a'] }],
  ['请选择是否满油', { isFullOil: 0 }],
  ['请上传玻璃照片', { glassPhoto: ['a'] }],
  ['请选择是否需要ETC卡', { isNeedEtc: 1 }],
  ['请选择ETC卡号', { etcNumber: '101' }],
  ['请上传ETC卡照片', { etcCardPhoto: ['a'] }],
  ['请上传油表照片', { oilPhoto: ['a'] }],
  ['请选择支付方式', { payDetails: [pay(1, 4000), pay(6, 5000)] }],
  ['请上传收款凭证', { payPhoto: ['a'] }],
  ['收款金额与总金额不一致', { payDetails: [pay(1, 4000), pay(6, 6000)] }],
  ['客户未签名', { sign: 'a' }],
]

const complete = (changes: Partial<PickUpForm> = {}): PickUpForm =>
  Object.assign(blankPickUp(), { totalMoney: 10000 }, ...answers.map(([, answer]) => answer), changes)

describe('the checks', () => {
  it('ask a new pick-up for one thing after another', () => {
    const form = { ...blankPickUp(), totalMoney: 10000 }
    for (const [text, answer] of answers) {
      expect(firstFailure(newPickUpChecks, form)?.text).toBe(text)
      Object.assign(form, answer)
    }
    expect(firstFailure(newPickUpChecks, form)).toBeUndefined()
  })

  it.each<[Partial<PickUpForm>, string | undefined]>([
    [{ pickUpLocation: null }, undefined],
    [{ totalMoney: 0, payDetails: [], payPhoto: [] }, undefined],
    [{ totalMoney: 12000, payDetails: [pay(1, 10000)] }, undefined],
    [{ totalMoney: 11000 }, '当前待补收 1000 JPY，请先处理收款后再保存'],
    [{ totalMoney: 7500 }, '当前待退款 2500 JPY，请先处理退款或调整收款后再保存'],
  ])('answer a correction with %j by %s', (changes, text) => {
    expect(firstFailure(editPickUpChecks, complete(changes))?.text).toBe(text)
  })
})

describe('the record', () => {
  it('reopens with its ETC answer', () => {
    const reopen = (changes: Partial<PickUpForm>) => reopenPickUp({ ...blankPickUp(), ...changes })
    expect(reopen({})).toMatchObject({ isNeedEtc: null })
    expect(reopen({ etcNumber: '101' })).toMatchObject({ isNeedEtc: 1 })
    expect(reopen({ isNeedEtc: 0, etcNumber: '101' })).toMatchObject({ isNeedEtc: 0, etcNumber: '' })
  })

  it('goes out without a card when none is needed', () => {
    expect(buildPickUpBody(complete({ isNeedEtc: 0 }))).toMatchObject({ etcNumber: '', etcCardPhoto: [] })
  })

  it.each([
    [10000, '', null],
    [8000, 'synced', 'synced；补差价：已收 8000 -> 10000，本次补收 2000 JPY'],
    [10500, '', '差价调整：已收 10500 -> 10000，本次待退款 500 JPY'],
  ])('is corrected from %i collected with its remark', (collected, syncRemark, remark) => {
    const filed = complete({ payDetails: [pay(1, collected)] })
    const body = buildPickUpUpdateBody(complete(), { filed, syncRemark, isPriceAsFiled: false })
    expect(body.operationRemark).toBe(remark)
    expect(body.isNeedEtc).toBeUndefined()
  })

  it.each([
    ['what was collected while its total stands', 10000, pay(1, 8000), 8000],
    ['a new total', 9000, pay(1, 8000), 10000],
    ['the total in a pay type chosen anew', 10000, pay(2), 10000],
  ])('sends a lone pay type with %s', (_, totalMoney, lone, amount) => {
    const filed = complete({ totalMoney, payDetails: [pay(1, 8000)] })
    const correction = { filed, syncRemark: '', isPriceAsFiled: false }
    const body = buildPickUpUpdateBody(complete({ payDetails: [lone] }), correction)
    expect(body.payDetails).toMatchObject([{ amount }])
    expect(body.operationRemark === null).toBe(amount === 8000)
  })

  it('tells what another return time would cost before anything changes', () => {
    const seat = { id: 1, money: 1000, valuationType: 0, chargeMode: 1 }
    const times = { pickUpTime: '2026-03-01 10:00:00', returnTime: '2026-03-03 10:00:00' }
    const form = complete({ ...times, pickUpDetails: [seat], discountMoney: 500, totalMoney: 1500 })
    expect(getSyncLatestReturnTimeSummary(form, [seat], '2026-03-05 10:00:00')).toEqual({
      question:
        '当前计费还车时间：2026-03-03 10:00:00；同步后：2026-03-05 10:00:00；当前应收：1500 JPY；同步后应收：3500 JPY；' +
        '同步后待补收 2000 JPY。系统不会自动修改已收金额和收款方式，请确认是否继续同步。',
      remark: '同步最新订单还车时间并重算：2026-03-03 10:00:00 -> 2026-03-05 10:00:00；应收 1500 -> 3500',
      changes: { returnTime: '2026-03-05 10:00:00', discountMoney: 500 },
    })
    const discounted = { ...form, discountMoney: 1500, totalMoney: 500 }
    const earlier = getSyncLatestReturnTimeSummary(discounted, [seat], '2026-03-02 10:00:00')
    expect(earlier.changes.discountMoney).toBe(0)
    expect(earlier.question).toContain('同步后应收：1000 JPY；同步后待补收 500 JPY')
  })

  it.each([
    [13, 15, false],
    [13, 14, true],
    [2, 2, false],
  ])('from place %i to %i is returned elsewhere: %s', (getAddressId, returnAddressId, elsewhere) => {
    expect(isReturnedElsewhere({ getAddressId, returnAddressId })).toBe(elsewhere)
  })
})

describe('whatever passes the checks adds up', () => {
  it.each([
    ['a new pick-up', autoPaySplit(), newPickUpChecks],
    ['a correction', autoPaySplit({ keepsCollected: true }), repricedPickUpChecks],
    ['with 0 as empty', autoPaySplit({ zeroIsEmpty: true }), newPickUpChecks],
    ['with typed amounts', simplePaySplit, newPickUpChecks],
  ])('%s', (_, rules, checks) => {
    let passedWithSeveralPayTypes = 0
    for (let seed = 1; seed <= 300; seed++) {
      const { roll, oneOf } = dice(seed * 7919)
      const time = (day: number) => `2026-03-${day + roll(9)} ${10 + roll(12)}:${10 + roll(50)}:00`
      const typed = () => oneOf('', '0', '-3', '2.5', '050', '500', String(roll(9000)))
      const catalogue = Array.from({ length: roll(6) }, (_, id): EquipmentItem => ({
        id,
        projectType: oneOf<string | number | null>(null, id, String(id)),
        money: oneOf<Amount>(null, 0, '550', roll(3000)),
        valuationType: oneOf(0, 0, 1, 2),
        chargeMode: oneOf(0, 1, null),
        upperMoney: oneOf(null, 0, roll(8000)),
        upperNum: 1 + roll(4),
      }))
      let form = complete({ payDetails: [], pickUpTime: time(10), returnTime: time(16) })
      let equipmentList = offerEquipment(catalogue, [])

      const actions = [
        () => (form.pickUpDetails = toggleEquipment(form.pickUpDetails, oneOf(...equipmentList) ?? {})),
        () => equipmentList.forEach((row) => roll(2) && (row.num = checkUpperNum(row, typed()))),
        () => {
          const added = addCustomEquipment(
            { equipmentList, lines: form.pickUpDetails },
            { money: typed().replace('-', '') },
          )
          equipmentList = added.equipmentList
          form.pickUpDetails = added.lines
        },
        () => (form.pickUpTime = time(10)),
        () => (form.discountMoney = Number(typed())),
        () => (form.payDetails = rules.togglePayType(form.payDetails, pay(oneOf(1, 2, 6)), form.totalMoney)),
        () =>
          (form.payDetails = rules.handlePayAmountInput(
            form.payDetails,
            oneOf(...form.payDetails)?.payType,
            typed(),
            form.totalMoney,
          )),
        () => {
          form = reopenPickUp(cloneData(buildPickUpBody(form)))
          equipmentList = offerEquipment(catalogue, form.pickUpDetails)
        },
      ]

      for (let step = 0; step < 40; step++) {
        oneOf(...actions)()
        Object.assign(form, computeTotalMoney(form, equipmentList))
        form.payDetails = rules.followTotal(form.payDetails, form.totalMoney)
        if (firstFailure(checks, form)) continue

        const { pickUpDetails, payDetails, totalMoney, discountMoney } = buildPickUpBody(form)
        const lines = sumOf(pickUpDetails, (line) => line.totalMoney)
        const paid = sumOf(payDetails, ({ amount }) => Math.max(Number(amount), 0))
        expect([lines, paid], `seed ${seed}`).toEqual([totalMoney + Number(discountMoney), totalMoney])
        expect(totalMoney).toBeGreaterThanOrEqual(0)
        if (payDetails.length > 1 && totalMoney > 0) passedWithSeveralPayTypes++
      }
    }
    expect(passedWithSeveralPayTypes).toBeGreaterThan(rules === simplePaySplit ? 0 : 300)
  })
})
