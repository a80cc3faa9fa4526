import { onlyIf, required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { totalOf } from '@/domain/form/total'
import { formatYen } from '@/domain/format'
import { sumOf, toNumber, type Amount } from '@/domain/values'
import { t, tr } from '@/locales'

export interface ReimbursementForm extends FormRecord {
  /** The task that was served: "1" pick-up, "2" return. */
  type?: string | null
  ticketMoney?: Amount
  ticketPhoto: string[]
  oilMoney?: Amount
  oilPhoto: string[]
  parkingMoney?: Amount
  parkingPhoto: string[]
  otherMoney?: Amount
  otherPhoto: string[]
  otherRemark?: string | null
  ticketDate?: string | null
  sumMoney?: number
}

export const blankReimbursement = (): ReimbursementForm => ({
  id: null,
  orderId: null,
  type: null,
  carId: null,
  carNumber: null,
  ticketMoney: null,
  ticketPhoto: [],
  oilMoney: null,
  oilPhoto: [],
  parkingMoney: null,
  parkingPhoto: [],
  otherMoney: null,
  otherPhoto: [],
  otherRemark: null,
  ticketDate: null,
  sumMoney: 0,
  remark: null,
})

export const costHeads = [
  {
    money: 'ticketMoney',
    label: () => t('reimbursement.fare_money'),
    photo: 'ticketPhoto',
    proofLabel: () => t('reimbursement.fare_photo'),
    missingProof: () => tr('请上传车票凭证'),
  },
  {
    money: 'oilMoney',
    label: () => t('reimbursement.oil_money'),
    photo: 'oilPhoto',
    proofLabel: () => t('reimbursement.oil_photo'),
    missingProof: () => tr('请上传加油凭证'),
  },
  {
    money: 'parkingMoney',
    label: () => t('reimbursement.pull_up_money'),
    photo: 'parkingPhoto',
    proofLabel: () => t('reimbursement.pull_up_photo'),
    missingProof: () => tr('请上传停车凭证'),
  },
  {
    money: 'otherMoney',
    label: () => t('reimbursement.other_money'),
    photo: 'otherPhoto',
    proofLabel: () => t('reimbursement.other_photo'),
    missingProof: () => tr('请上传其他费用凭证'),
  },
] as const

type CostHead = (typeof costHeads)[number]

/** To show the total of a filed record, give the record twice: as the form and as what it was filed with. */
export const reimbursementTotal = totalOf<ReimbursementForm>('sumMoney', (form) =>
  sumOf(costHeads, ({ money }) => form[money]),
)

export const costText = (amount: Amount | undefined) => (toNumber(amount) ? formatYen(amount) : tr('无'))

export const needsProof = (form: ReimbursementForm, { money }: CostHead) => toNumber(form[money]) > 0

export const reimbursementChecks: Check<ReimbursementForm>[] = [
  required('orderId', () => tr('请选择订单号')),
  ...costHeads.map((head) =>
    onlyIf<ReimbursementForm>((form) => needsProof(form, head), required(head.photo, head.missingProof)),
  ),
]

export const buildReimbursementBody = (
  form: ReimbursementForm,
  filed?: ReimbursementForm | null,
): ReimbursementForm => ({
  ...form,
  sumMoney: reimbursementTotal(form, filed),
})
