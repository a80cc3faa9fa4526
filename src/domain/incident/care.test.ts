import { expect, it } from 'vitest'
import { firstFailure, type Check } from '@/domain/checks'
import { accMaintenanceChecks, blankAccMaintenance } from './accMaintenance'
import { owningCompany } from './condition'
import { blankFine, fineChecks } from './fine'
import { blankInspection, inspectionChecks } from './inspection'
import { blankMaintenance, maintenanceChecks } from './maintenance'

/** What the checks say as the answers are given one by one; they must pass in the end. */
function askedFor<Form extends object>(checks: Check<Form>[], form: Form, answers: Partial<Form>) {
  const asked = Object.entries(answers).map(([field, value]) => {
    const text = firstFailure(checks, form)?.text
    Object.assign(form, { [field]: value })
    return text
  })
  expect(firstFailure(checks, form)).toBeUndefined()
  return asked.join(' ')
}

it('checks an accident repair', () => {
  const answers = {
    carId: 1,
    fixBeforePhoto: ['a'],
    fixBeforeTime: 't',
    fixAfterPhoto: ['b'],
    fixAfterTime: 't',
  }
  expect(askedFor(accMaintenanceChecks, blankAccMaintenance({ userId: 1, nick: '' }), answers)).toBe(
    '请选择车辆 上传修理前照片 选择修理时间 上传修理完成照片 选择修理完成时间',
  )
})

it('checks a ticket, which needs no order', () => {
  expect(askedFor(fineChecks, blankFine(''), { carId: 1, fineMoney: '0', finePhoto: ['a'] })).toBe(
    '请选择车辆 请填写金额 请上传罚单照片',
  )
})

it('checks an inspection, whose items may stay unanswered', () => {
  const form = { ...blankInspection(), labourInspection: ' ' }
  expect(
    askedFor(inspectionChecks, form, { carId: 1, needArtificial: 1, labourInspection: 'x', needPause: 0 }),
  ).toBe('请选择车牌 请选择是否人工处理 请输入处理内容 请选择是否暂停接单')
})

it('checks a repair, which may have cost nothing', () => {
  const answers = { carId: 1, repairDetail: 'x', repairMoney: 0, isTaking: 0 as const }
  expect(askedFor(maintenanceChecks, blankMaintenance(), answers)).toBe(
    '请选择车辆 请输入修理内容 请输入修理费用 请选择引き続き注文を受け取れるかどうか',
  )
})

it('finds the owner of a car under the first name that holds one', () => {
  const cars = [{ id: 3, carNumber: '', companyName: ' ', belongCompanyName: ' 東和 ', carCompanyName: 'VY' }]
  expect([owningCompany(cars, '3'), owningCompany(cars, 4)]).toEqual(['東和', ''])
})
