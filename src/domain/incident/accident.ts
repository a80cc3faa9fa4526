import { FormStatus, statusAfterEdit, type FormRecord } from '@/domain/form/record'
import { buildSubmitPayDetails } from '@/domain/handover/payment'
import type { PayDetail } from '@/domain/handover/types'
import type { Amount, Id } from '@/domain/values'
import { t, tr } from '@/locales'

export interface AccidentForm extends FormRecord {
  accidentType: number | null
  isChangeCar: unknown
  changeCarId: Id | null
  changeCarNumber: string | null
  accidentTime: string | null
  driverPhoto: string[]
  accidentAddress: string | null
  vehiclePhoto: string[]
  inspectionCertPhoto: string[]
  /** A repair estimate (见积书) is needed. */
  needJianJiShu: boolean
  jianJiShuPhoto: string[]
  accidentDescription: string | null
  insuranceType: number | null
  accidentPayType: number | null
  accidentMoney: Amount
  // Older reports split the amount over these three.
  cashMoney: number | null
  qrMoney: number | null
  ipadMoney: number | null
  pdfUrl: string | null
  feeInvoice: string[]
  payPhoto: string[]
  repairDetails: string[]
  payDetails: PayDetail[]
  /** A `BizStage`, set by the server. */
  bizStage?: number | string | null
}

export const blankAccident = (nickName: string | null = null): AccidentForm => ({
  id: null,
  nickName,
  carNumber: null,
  orderId: null,
  accidentType: null,
  isChangeCar: null,
  changeCarId: null,
  changeCarNumber: null,
  carId: null,
  accidentTime: null,
  driverPhoto: [],
  accidentAddress: null,
  vehiclePhoto: [],
  inspectionCertPhoto: [],
  needJianJiShu: false,
  jianJiShuPhoto: [],
  accidentDescription: null,
  insuranceType: null,
  accidentPayType: null,
  accidentMoney: null,
  cashMoney: null,
  qrMoney: null,
  ipadMoney: null,
  remark: null,
  pdfUrl: null,
  feeInvoice: [],
  payPhoto: [],
  repairDetails: [],
  payDetails: [],
})

export const accidentTypeItems = () => [
  { value: 1, label: t('accident.type_a') },
  { value: 2, label: t('accident.type_b') },
]

export const insuranceItems = () => [
  { value: 1, label: t('insurance_type_items.basic') },
  { value: 2, label: t('insurance_type_items.platform_all') },
  { value: 3, label: t('insurance_type_items.company_all') },
  { value: 4, label: t('insurance_type_items.company_noc') },
]

export const payTypeItem = () => [
  { value: 1, label: t('pay_type_items.full_pay') },
  { value: 2, label: t('pay_type_items.advance_pay') },
  { value: 3, label: t('pay_type_items.non_pay') },
]

export const estimateNeedItems = () => [
  { value: true, label: tr('需要') },
  { value: false, label: tr('不需要') },
]

export const labelOf = (items: { value: number; label: string }[], code: unknown) =>
  items.find(({ value }) => value === Number(code))?.label

/** The repair details are the last thing added to a filed report: saving it then closes the case. */
export const isClosing = (form: AccidentForm) => !!form.id && form.repairDetails.length > 0

export const accidentEditStatus = (loadedStatus: unknown, form: AccidentForm) =>
  isClosing(form) || form.feeInvoice.length > 0 ? FormStatus.approved : statusAfterEdit(loadedStatus)

/** The report in the terms of the shared payment rules. */
export const paymentOf = ({ accidentMoney, payDetails, payPhoto }: AccidentForm) => ({
  totalMoney: accidentMoney,
  payDetails,
  payPhoto,
})

export const accidentPayload = (form: AccidentForm, filed?: AccidentForm | null): AccidentForm => ({
  ...form,
  // The form keeps the filed estimate until then, for whoever changes the answer back.
  ...(filed?.needJianJiShu && !form.needJianJiShu && { jianJiShuPhoto: [] }),
  // Closing the case never touches what was collected, whatever the amount is by now.
  payDetails: buildSubmitPayDetails(
    paymentOf(form),
    filed && paymentOf(isClosing(form) ? { ...filed, accidentMoney: form.accidentMoney } : filed),
  ),
})
