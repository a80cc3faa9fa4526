/*
 * Holds the ERP's master data: the named lists, such as units and warehouses, and the products
 * that refer to them. Their seeds are the same for every tenant. Seeds refer to entries by number,
 * counted from 1 in list order, so reordering a list changes what products and bills point at.
 */
import { defineCollection } from '../core/collection.ts'
import { dayAt, timeText } from '../core/time.ts'

/** The ERP writes a "T" between day and clock. */
export const erpTime = (time = timeText()) => time.replace(' ', 'T')

export interface Named {
  id: number
  name: string
  defaultStatus?: boolean
}

/**
 * Without `firstIsDefault` the spread adds nothing, so `defaultStatus` is absent and not false.
 * With it, the first entry gets true and the others false.
 */
const named = (collection: string, names: string[], { firstIsDefault = false } = {}) =>
  defineCollection<Named>(collection, () =>
    names.map((name, index) => ({ name, ...(firstIsDefault && { defaultStatus: index === 0 }) })),
  )

export const categories = named('erpCategories', ['オイル・液類', 'タイヤ', '消耗部品', '車載用品'])
export const units = named('erpUnits', ['本', '個', 'L', 'セット'])
export const suppliers = named('erpSuppliers', ['東和自動車部品', '北総タイヤ商会', '関東オイル販売'])
export const customers = named('erpCustomers', ['成田観光バス', '品川ハイヤー', '自社車両'])
export const accounts = named('erpAccounts', ['本店 普通預金', '小口現金'], { firstIsDefault: true })
export const warehouses = named('erpWarehouses', ['成田 部品倉庫', '羽田 整備場', '札幌 倉庫'], {
  firstIsDefault: true,
})

export interface Product extends Named {
  barCode: string
  categoryId: number
  unitId: number
  status: number
  standard?: string
  expiryDay?: number | null
  weight?: number | null
  purchasePrice?: number | null
  salePrice?: number | null
  minPrice?: number | null
  remark?: string
  createTime: string
}

type ProductSeed = [name: string, categoryId: number, unitId: number, standard: string, cost: number]

/**
 * Bill seeds name products by their place here, so `bought(4, 16)` means sixteen of the fourth, a
 * winter tyre. The two numbers in a seed are places too: 1 and 3 put the engine oil among the
 * oils, measured in "L".
 */
const productSeeds: ProductSeed[] = [
  ['エンジンオイル 0W-20', 1, 3, '全合成', 900],
  ['オイルフィルター', 3, 2, 'トヨタ用', 650],
  ['ワイパーブレード', 3, 1, '550 mm', 1200],
  ['スタッドレスタイヤ', 2, 1, '195/65R15', 11_000],
  ['ブレーキパッド', 3, 4, 'フロント', 5400],
  ['バッテリー', 3, 2, '60B24L', 9800],
  ['ウォッシャー液', 1, 3, '', 150],
  ['エアコンフィルター', 3, 2, '活性炭入り', 1500],
  ['サマータイヤ', 2, 1, '185/60R15', 8200],
  ['チャイルドシート', 4, 2, 'ISOFIX', 18_000],
  ['タイヤチェーン', 4, 4, '非金属', 7600],
  ['カーナビ（旧型）', 4, 2, '', 24_000],
]

/**
 * The last product gets status 1 and the others 0, so a product appended to the seeds takes that
 * status over. A cost of 900 sells at 1350 with a minimum of 1080. Multiplying by 6 before
 * dividing by 5 keeps the minimum whole, where a factor of 1.2 could leave a binary fraction.
 */
export const products = defineCollection<Product>('erpProducts', () =>
  productSeeds.map(([name, categoryId, unitId, standard, cost], index) => ({
    name,
    barCode: `49000000001${String(index + 1).padStart(2, '0')}`,
    categoryId,
    unitId,
    standard,
    status: index === productSeeds.length - 1 ? 1 : 0,
    ...(categoryId === 1 && { expiryDay: 730, weight: 0.85 }),
    purchasePrice: cost,
    salePrice: cost * 1.5,
    minPrice: (cost * 6) / 5,
    createTime: erpTime(dayAt(index - 90, '10:00')),
  })),
)
