import { describe, expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { cloneData, sumOf, type Amount } from '@/domain/values'
import { dice, pay } from '@/testing/handover'
import { autoPaySplit } from './paySplit'
import { blankReturn, buildReturnBody, changeFull, priceReturn, sumArrears } from './returnCar'
import { editReturnChecks, newReturnChecks } from './returnChecks'
import type { ReturnForm } from './types'

const fee = (projectType: number, projectMoney: Amount) => ({
  label: '',
  projectType,
  projectContent: '',
  projectMoney,
})

const filled = (...changes: Partial<ReturnForm>[]): ReturnForm => Object.assign(blankReturn(), ...changes)

/** Each answer with the message that asks for it, in the order of the checks. */
const answers: [string, Partial<ReturnForm>][] = [
  ['位置信息不完整', { returnLocation: 'Naha' }],
  ['请输入油费金额', { fuelCosts: 0, isFullOil: null }],
  ['追加项目金额必须大于0', { returnDetails: [fee(0, '10000')] }],
  ['请选择车辆状况', { vehicle: 'Intact' }],
  ['请上传车辆四周照片', { photo: ['a'] }],
  ['请选择车辆是否满油', { isFullOil: 0 }],
  ['请上传油表照片', { oilPhoto: ['a'] }],
  ['请上传车辆钥匙照片', { carKey: ['a'] }],
  ['请选择全车玻璃情况', { wholeCarGlass: 0 }],
  ['请上传玻璃照片', { glassPhoto: ['a'] }],
  ['请选择支付方式', { payDetails: [pay(1, -1), pay(6, 10000)] }],
  ['请上传收款凭证', { payPhoto: ['a'] }],
  ['收款金额不能为负数', { payDetails: [pay(1, 4000), pay(6, 5000)] }],
  ['收款金额与总金额不一致', { payDetails: [pay(1, 4000), pay(6, 6000)] }],
]

const complete = (changes: Partial<ReturnForm> = {}) =>
  filled({ totalMoney: 10000 }, ...answers.map(([, answer]) => answer), changes)

describe('the arrears', () => {
  it('are the debts of every earlier handover', () => {
    const pickUp = { payDetails: [pay(6, 3000), pay(1, 500), pay(6, 2000)] }
    expect(sumArrears([pickUp, { payDetails: [pay(6, '1500')] }, { payDetails: [pay(6)] }])).toBe(6500)
  })

  it('are 0 when all was paid, and unknown without a handover', () => {
    expect(sumArrears([{ payDetails: [pay(1, 500)] }])).toBe(0)
    expect(sumArrears([])).toBeNull()
  })
})

describe('the price', () => {
  const charges = {
    returnDetails: [fee(0, '3000'), fee(5, 2000)],
    isFullOil: 0,
    fuelCosts: 500,
    etcMoney: 500,
  }

  it.each<[Partial<ReturnForm>, addProjectMoney: number, totalMoney: number]>([
    [{ discountMoney: 1000 }, 5000, 5000],
    [{ discountMoney: 6000 }, 5000, 0],
    [{ discountMoney: 20000 }, 5000, 0],
    [{ etcMoney: -300 }, 5000, 5500],
    [{ fuelCosts: '', etcMoney: null }, 5000, 5000],
    [{ fuelCosts: '25,00' }, 5000, 5500],
    [{ isFullOil: 1 }, 5000, 5500],
    [
      { returnDetails: [fee(0, '1100.1')], fuelCosts: '2200.2', etcMoney: 0, discountMoney: '3300.3' },
      1100.1,
      0,
    ],
    [{ etcMoney: '12.5', returnDetails: [fee(0, 'x')] }, 0, 512.5],
  ])('with %j is %d of fees and %d in all', (changes, addProjectMoney, totalMoney) => {
    expect(priceReturn(filled(charges, changes))).toEqual({ addProjectMoney, totalMoney })
  })
})

it('leaves a filed total alone until a charge is changed, and takes it up again with the charges', () => {
  const filed = filled({ totalMoney: 5000, addProjectMoney: 5500, discountMoney: 500 })
  const totalWith = (changes: Partial<ReturnForm>) => priceReturn({ ...filed, ...changes }, filed).totalMoney
  expect(totalWith({ remark: 'Late' })).toBe(5000)
  for (const takenBack of [{ etcMoney: '' }, { fuelCosts: '' }]) {
    expect(totalWith(takenBack)).toBe(5000)
    expect(buildReturnBody({ ...filed, ...takenBack }, filed)).toEqual(filed)
  }
  expect(totalWith({ etcMoney: 800 })).toBe(300)
})

describe('the checks', () => {
  it('ask a new return for one thing after another', () => {
    const form = filled({ isFullOil: 0, fuelCosts: '', returnDetails: [fee(5, '')], totalMoney: 10000 })
    for (const [text, answer] of answers) {
      expect(firstFailure(newReturnChecks, form)?.text).toBe(text)
      Object.assign(form, answer)
    }
    expect(firstFailure(newReturnChecks, form)).toBeUndefined()
  })

  it.each<[Partial<ReturnForm>, string | undefined, string | undefined]>([
    [{ returnLocation: null }, '位置信息不完整', undefined],
    [{ etcNumber: '101', payDetails: [] }, '请选择支付方式', '请上传ETC卡照片'],
    [{ etcNumber: '101' }, undefined, '请上传ETC卡照片'],
    [{ carKey: '' }, '请上传车辆钥匙照片', '请上传车辆钥匙照片'],
    [{ payDetails: [pay(6)], payPhoto: [] }, undefined, undefined],
    [{ totalMoney: 0, payDetails: [], payPhoto: [] }, undefined, undefined],
  ])('answer %j with %s when new and %s when edited', (changes, whenNew, whenEdited) => {
    expect(firstFailure(newReturnChecks, complete(changes))?.text).toBe(whenNew)
    expect(firstFailure(editReturnChecks, complete(changes))?.text).toBe(whenEdited)
  })
})

it('sends numbers, the total for a lone pay type, and the fields it does not know', () => {
  const form = { ...complete({ etcMoney: null, discountMoney: '', payDetails: [pay(2, 1)] }), tenant: 7 }
  expect(buildReturnBody(form)).toMatchObject({
    etcMoney: 0,
    discountMoney: 0,
    returnDetails: [{ projectMoney: 10000 }],
    payDetails: [{ payType: 2, amount: 10000 }],
    tenant: 7,
  })
})

it.each([
  ['a new return', newReturnChecks],
  ['a corrected return', editReturnChecks],
])('whatever passes the checks of %s adds up', (_, checks) => {
  const rules = autoPaySplit({ zeroIsEmpty: true })
  let passedWithSeveralPayTypes = 0
  for (let seed = 1; seed <= 300; seed++) {
    const { roll, oneOf } = dice(seed * 7919)
    const typed = () => oneOf('', '0', '-3', '2.5', '050', '500', String(roll(9000)), String(roll(9000)))
    let form = complete({ returnDetails: [], payDetails: [] })

    const actions = [
      () => (form.returnDetails = Array.from({ length: roll(3) }, (_, type) => fee(type, typed()))),
      () => Object.assign(form, changeFull(roll(2))),
      () => (form[oneOf<'fuelCosts' | 'etcMoney'>('fuelCosts', 'etcMoney')] = typed()),
      () => (form.discountMoney = typed()),
      () => (form.payDetails = rules.togglePayType(form.payDetails, pay(oneOf(1, 2, 6)), form.totalMoney)),
      () =>
        (form.payDetails = rules.handlePayAmountInput(
          form.payDetails,
          oneOf(1, 2, 6),
          typed(),
          form.totalMoney,
        )),
      () => (form = cloneData(oneOf(form, buildReturnBody(form)))),
    ]

    for (let step = 0; step < 40; step++) {
      oneOf(...actions)()
      Object.assign(form, priceReturn(form))
      form.payDetails = rules.followTotal(form.payDetails, form.totalMoney)
      if (firstFailure(checks, form)) continue

      const body = buildReturnBody(form)
      const fees = body.returnDetails.map(({ projectMoney }) => projectMoney)
      const lines = [...fees, body.fuelCosts, body.etcMoney]
      const paid = body.payDetails.map(({ amount }) => amount || 0)
      expect([sumOf(fees, Number), sumOf(lines, Number), sumOf(paid, Number)], `seed ${seed}`).toEqual([
        body.addProjectMoney,
        body.totalMoney + Number(body.discountMoney),
        body.totalMoney,
      ])
      const amounts = [...lines, ...paid, body.discountMoney, body.totalMoney]
      expect(amounts.filter((amount) => typeof amount !== 'number' || amount < 0)).toEqual([])
      if (paid.length > 1 && body.totalMoney > 0) passedWithSeveralPayTypes++
    }
  }
  expect(passedWithSeveralPayTypes).toBeGreaterThan(300)
})
