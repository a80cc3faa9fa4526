import type { FormRecord } from '@/domain/form/record'
import type { Amount, Id } from '@/domain/values'

/** The part of a total that was paid in one way. */
export interface PayDetail {
  id?: Id
  label: string
  payType: number
  amount: Amount
  currency: string
  /** Takes whatever the other pay types leave of the total. Only forms and their drafts know of it. */
  isAutoFilled?: boolean
  /** The user has typed the amount, so any other takes the remainder first. */
  isTyped?: boolean
}

/** An add-on: a row of the equipment list, or a record's line, which is a priced copy of its row. */
export interface EquipmentItem {
  id?: Id | null
  projectType?: Id | null
  equipmentName?: string | null
  equipmentType?: number
  money?: Amount
  /** 0 is priced per day, 1 once. */
  valuationType?: number | null
  /** 0 counts calendar days, anything else days of 24 hours. */
  chargeMode?: number | null
  upperMoney?: Amount
  upperNum?: number | null
  num?: number | string | null
  rentDuration?: number
  totalMoney?: number
}

/** A fee charged on a return. */
export interface ProjectItem {
  id?: Id
  label: string
  projectType: number
  projectContent: string | null
  projectMoney: Amount
}

/** What every form that takes money holds. */
export interface Payment {
  totalMoney: number
  payDetails: PayDetail[]
  payPhoto: string[]
}

interface HandoverRecord extends FormRecord, Payment {
  tireChassis: string[]
  oilPhoto: string[]
  etcNumber: string | null
  etcCardPhoto: string[]
  sign: string | null
  remark: string | null
}

export interface PickUpForm extends HandoverRecord {
  /** The start of billing. */
  pickUpTime: string | null
  realPickUpTime: string | null
  /** The end of billing. */
  returnTime: string | null
  pickUpLocation: string | null
  latitude: number | null
  longitude: number | null
  documents: string[]
  /** The chosen option's text, in the language the form was filled in. */
  vehicle: string | null
  photo: string[]
  vehicleHarmPhoto: string[]
  wholeCarGlass: number | null
  glassPhoto: string[]
  /** The form's own question; the stored record answers it through the card fields. */
  isNeedEtc?: number | null
  isFullOil: number | null
  oilGunColor: number | null
  pickUpDetails: EquipmentItem[]
  discountMoney: Amount
  signTwo: string | null
  operationRemark?: string | null
  payType: number | null
  contract: unknown
  createBy: unknown
  updateBy: unknown
}

export interface ReturnForm extends HandoverRecord {
  returnTime: string | null
  realReturnTime?: string | null
  pickUpTime?: string | null
  customerName?: string | null
  customerContact?: string | null
  returnCarDate: string | null
  returnLocation: string | null
  latitude: number | null
  longitude: number | null
  vehicle: string | null
  photo: string[]
  vehicleInjuryPhoto: string[]
  wholeCarGlass: number | null
  glassPhoto: string[]
  isFullOil: number | null
  /** A list on a new return, one address everywhere else. */
  carKey: string[] | string | null
  returnDetails: ProjectItem[]
  addProjectMoney: number
  fuelCosts: Amount
  etcMoney: Amount
  discountMoney: Amount
  isPay?: number
  payAmount?: number
  payType: number | null
  isAddProject: number | null
  projectContent: string | null
}

export interface ChangeForm extends HandoverRecord {
  changeType: number | null
  changeTypeName: string | null
  changeTime: string | null
  carPhoto: string[]
  carKey: string[] | string | null
  etcMoney: Amount
  oilGunColor: number | null
  changeCarId: Id | null
  changeCarNumber: string | null
  changeCarPhoto: string[]
  changeOilPhoto: string[]
  changeEtcNumber: string | null
  changeEtcCardPhoto: string[]
  isAddProject: number | null
  projectContent: string | null
  addProjectMoney: Amount
  contract: unknown
}

export interface EtcCardRow {
  etcId: Id
  etcNumber: string
}
