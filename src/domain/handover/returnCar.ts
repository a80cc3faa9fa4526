import { isBlank, sumOf } from '@/domain/values'
import { buildSubmitPayDetails, getPayAmountNumber, PAY_TYPE_DEBT, sumPayDetails } from './payment'
import { lessDiscount } from './pricing'
import type { Payment, ProjectItem, ReturnForm } from './types'

/** The fee that collects the debts of earlier handovers; its amount is never typed. */
export const ARREARS_ITEM = 5

export const RETURN_PHOTO_FIELDS = [
  'photo',
  'vehicleInjuryPhoto',
  'tireChassis',
  'glassPhoto',
  'oilPhoto',
  'carKey',
  'etcCardPhoto',
  'payPhoto',
] as const

export const blankReturn = (): ReturnForm => ({
  id: null,
  tireChassis: [],
  isPay: 0,
  payAmount: 0,
  discountMoney: 0,
  orderId: null,
  carId: null,
  wholeCarGlass: null,
  glassPhoto: [],
  returnTime: null,
  returnCarDate: null,
  vehicle: null,
  sign: null,
  photo: [],
  vehicleInjuryPhoto: [],
  isFullOil: null,
  oilPhoto: [],
  carKey: [],
  isAddProject: null,
  projectContent: null,
  etcNumber: null,
  etcCardPhoto: [],
  etcMoney: null,
  addProjectMoney: 0,
  fuelCosts: 0,
  totalMoney: 0,
  payType: null,
  returnLocation: null,
  longitude: null,
  latitude: null,
  payDetails: [],
  payPhoto: [],
  returnDetails: [],
  remark: null,
})

/** What the customer still owes from these handovers, whatever their status; null when there are none. */
export function sumArrears(records: readonly Pick<Payment, 'payDetails'>[]): number | null {
  if (records.length === 0) return null
  const entries = records.flatMap(({ payDetails }) => payDetails)
  return sumPayDetails(entries.filter(({ payType }) => payType === PAY_TYPE_DEBT))
}

export const findFee = (fees: readonly ProjectItem[], projectType: number) =>
  fees.find((fee) => Number(fee.projectType) === projectType)

export function changeFee(fees: readonly ProjectItem[], projectType: number, fields: Partial<ProjectItem>) {
  const changed = findFee(fees, projectType)
  return fees.map((fee) => (fee === changed ? { ...fee, ...fields } : fee))
}

/** The fields that follow from an answer to the fuel question. */
export const changeFull = (isFullOil: number): Partial<ReturnForm> =>
  isFullOil === 1 ? { isFullOil, fuelCosts: 0 } : { isFullOil }

/** An amount that was typed and taken back is none, as it was before. */
const chargesOf = (form: ReturnForm) =>
  JSON.stringify([
    form.returnDetails.map((fee) => fee.projectMoney),
    form.isFullOil,
    form.fuelCosts || 0,
    form.etcMoney || 0,
    form.discountMoney || 0,
    // Whatever else is charged one day.
    sumCharges(form),
  ])

/** Whether nothing that a record was charged for has been changed. Its total then stands. */
export const isChargedAsFiled = (form: ReturnForm, filed?: ReturnForm | null): filed is ReturnForm =>
  !!filed && !isBlank(filed.totalMoney) && chargesOf(form) === chargesOf(filed)

const sumFees = ({ returnDetails }: ReturnForm) =>
  sumOf(returnDetails, ({ projectMoney }) => getPayAmountNumber(projectMoney))

const fuelOf = ({ isFullOil, fuelCosts }: ReturnForm) => (isFullOil === 1 ? 0 : getPayAmountNumber(fuelCosts))

/** Fees, fuel and tolls, before the discount. */
export const sumCharges = (form: ReturnForm): number =>
  sumOf([sumFees(form), fuelOf(form), form.etcMoney], getPayAmountNumber)

/** The total of a `filed` record stands until one of its charges is changed. */
export function priceReturn(form: ReturnForm, filed?: ReturnForm | null) {
  const { addProjectMoney, totalMoney } = isChargedAsFiled(form, filed)
    ? filed
    : { addProjectMoney: sumFees(form), totalMoney: lessDiscount(sumCharges(form), form.discountMoney) }
  return { addProjectMoney, totalMoney }
}

const withNumericCharges = (form: ReturnForm): ReturnForm => ({
  ...form,
  fuelCosts: fuelOf(form),
  etcMoney: getPayAmountNumber(form.etcMoney),
  discountMoney: getPayAmountNumber(form.discountMoney),
  returnDetails: form.returnDetails.map((item) => ({
    ...item,
    projectMoney: getPayAmountNumber(item.projectMoney),
  })),
})

/** The priced form with every amount as a number; charges that were filed so go out as they are. */
export const buildReturnBody = (form: ReturnForm, filed?: ReturnForm | null): ReturnForm => ({
  ...(isChargedAsFiled(form, filed)
    ? { ...form, fuelCosts: filed.fuelCosts, etcMoney: filed.etcMoney, discountMoney: filed.discountMoney }
    : withNumericCharges(form)),
  payDetails: buildSubmitPayDetails(form, filed),
})
