import { filled, onlyIf, type Check } from '@/domain/checks'
import { FormStatus, type FormRecord } from '@/domain/form/record'
import { isSame } from '@/domain/sameContent'
import type { UserInfo } from '@/domain/user/permissionInfo'
import { walletKinds } from '@/domain/user/wallet'
import {
  isBlank,
  keepWithin,
  sumOf,
  toNumber,
  toText,
  type Amount,
  type Id,
  type MaybeId,
} from '@/domain/values'
import { tr } from '@/locales'

/** An application to settle one balance, or a registration. The payee is its reviewer. */
export interface SettlementForm extends FormRecord {
  /** One of `settlementTypes`; a registration has none. */
  type?: Id | null
  totalMoney?: Amount
  /** The applicant. */
  operUserId?: Id | null
  /** The applicant's and the payee's balances before and after, which the server fills in on approval. */
  operInitialMoney?: Amount
  operNowMoney?: Amount
  revInitialMoney?: Amount
  revNowMoney?: Amount
}

export const settlementTypes = [
  {
    type: 1,
    title: () => tr('现金收款结算申请'),
    name: () => tr('现金收款结算'),
    tab: () => tr('现金收款结算'),
  },
  {
    type: 2,
    title: () => tr('个人提成结算申请'),
    name: () => tr('个人提成结算'),
    tab: () => tr('提成结算'),
  },
  {
    type: 3,
    title: () => tr('个人报销结算申请'),
    name: () => tr('订单报销结算'),
    tab: () => tr('订单报销'),
  },
  {
    type: 4,
    title: () => tr('日常报销结算申请'),
    name: () => tr('日常报销结算'),
    tab: () => tr('日常报销'),
  },
] as const

export const settlementType = (type: unknown) =>
  settlementTypes.find((entry) => toText(entry.type) === toText(type))

export const blankApplication = (type?: string): SettlementForm => ({
  id: null,
  createTime: null,
  reviewerUserId: null,
  reviewerNickName: null,
  totalMoney: null,
  remark: null,
  type: type ?? null,
})

/** What the user may settle of that type; undefined for a type that has no balance. */
export function settableAmount(user: UserInfo, type: unknown) {
  const kind = walletKinds.find((entry) => toText(entry.type) === toText(type))
  return kind && (user[kind.settable] ?? null)
}

/** In which an application may still be approved. */
export const underReview: number[] = [FormStatus.pending, FormStatus.processing, FormStatus.reReview]

/** What the `user` has applied for of the balance that `form` is about, itself aside. */
export const sumApplied = (applications: SettlementForm[], { userId }: UserInfo, form: SettlementForm) =>
  sumOf(
    applications
      .filter(({ id, status }) => underReview.includes(Number(status)) && !isSame(id, form.id))
      .filter(({ type, operUserId }) => isSame([type, operUserId], [form.type, userId])),
    ({ totalMoney }) => totalMoney,
  )

/** What is left of a balance, which may be a debt. */
export const restOf = (balance: number, applied: number) =>
  keepWithin(sumOf([balance, -applied], Number), Math.min(balance, 0), Math.max(balance, 0))

/** Only whole yen are compared. */
const isWithin = (amount: number, balance: number) =>
  balance < 0 ? amount <= 0 && Math.trunc(amount) >= balance : Math.trunc(amount) <= balance

/** What has been applied for is not held against the balance again, unless a rejection has let it go. */
const isAskedAnew: Check<SettlementForm>['fails'] = ({ totalMoney }, filed) =>
  !filed || Number(filed.status) === FormStatus.rejected || !isSame(totalMoney, filed.totalMoney)

/** The amount lies between 0 and the balance, whichever sign that has; without a known one the server judges it. */
export const applicationChecks = (balance?: number): Check<SettlementForm>[] => [
  filled('reviewerUserId', () => tr('请选择结算对象')),
  onlyIf(isAskedAnew, {
    fails: ({ totalMoney }) =>
      toNumber(totalMoney) === 0 || (balance !== undefined && balance >= 0 && toNumber(totalMoney) < 0),
    text: () => tr('结算金额不能为0'),
    anchor: 'totalMoney',
  }),
  onlyIf(isAskedAnew, {
    fails: ({ totalMoney }) => balance !== undefined && !isWithin(toNumber(totalMoney), balance),
    text: () => tr('结算金额不能大于可结算金额'),
    anchor: 'totalMoney',
  }),
]

/** The sides of a settlement that this user is shown: the applicant gives, the payee receives. */
export function settlementParties(record: SettlementForm, userId: MaybeId) {
  const hasApplicant = !isBlank(record.operUserId)
  const applicant = {
    role: tr('申请人：'),
    name: record.nickName,
    sign: '-',
    before: record.operInitialMoney,
    after: record.operNowMoney,
  }
  const payee = {
    role: tr('收款人：'),
    name: record.reviewerNickName,
    sign: '+',
    before: record.revInitialMoney,
    after: record.revNowMoney,
  }
  if (!hasApplicant) return [payee]
  return toText(record.reviewerUserId) === toText(userId) ? [applicant, payee] : [applicant]
}
