import { tr } from '@/locales'

export type ContractPhotoField = 'documents' | 'photo' | 'vehicleHarmPhoto' | 'etcCardPhoto' | 'oilPhoto'

/** What is filled in on the single-screen contract. It is never sent: its only product is a PDF. */
export interface ContractValues extends Record<ContractPhotoField, string[]> {
  vehicleStatus: number | null
  etcNumber: string
  isFullOil: number | null
  oilGunColor: number | null
  equipments: number[]
  money: string
  payType: number | null
  remark: string
  pickUpLocation: string
  /** The signature as a data address. */
  signBase64: string
}

export const blankContract = (): ContractValues => ({
  documents: [],
  photo: [],
  vehicleHarmPhoto: [],
  etcCardPhoto: [],
  oilPhoto: [],
  vehicleStatus: null,
  etcNumber: '',
  isFullOil: null,
  oilGunColor: null,
  equipments: [],
  money: '',
  payType: null,
  remark: '',
  pickUpLocation: '',
  signBase64: '',
})

const numbered = (...labels: string[]) => labels.map((label, index) => ({ label, value: index + 1 }))

export const contractOptions = () => ({
  carStatus: numbered(tr('完好 Intact'), tr('轻微划痕 Minor scratches'), tr('有伤 injuries')),
  fullList: [
    { label: tr('是 YES'), value: 1 },
    { label: tr('否 NO'), value: 0 },
  ],
  gunColorList: numbered(tr('红色 RED'), tr('黄色 YELLOW')),
  equipmentList: numbered(
    tr('ETC卡'),
    tr('儿童座椅 Child seats'),
    tr('雪胎 Snow tires'),
    tr('全险 Fully insured'),
    tr('蓝牙接收器'),
    tr('车充(車の充電器)'),
  ),
  payTypeList: numbered(
    tr('现金 cash'),
    'QR',
    tr('信用卡'),
    tr('微信'),
    tr('支付宝'),
    tr('混合收款（混合集金です）'),
    tr('客户欠款(顧客未収金)'),
  ),
})
