import { toText } from '@/domain/values'
import { tr } from '@/locales'

export const Tyre = { none: 0, snow: 1, summer: 2 } as const

const OWN_COMPANY_PREFIXES = ['VY', 'WL', 'ZEB']

export const tyreChoices = () => [
  { value: Tyre.none, label: tr('无') },
  { value: Tyre.snow, label: tr('雪地胎') },
  { value: Tyre.summer, label: tr('夏胎') },
]

/** The same three for the screens that name them in Chinese whatever the language. */
export const fixedTyreChoices = [
  { value: Tyre.none, label: '无' },
  { value: Tyre.snow, label: '雪地胎' },
  { value: Tyre.summer, label: '夏胎' },
]

/** Null for none, which a record holds as 0, as the empty text or not at all. */
const normalizeTyreValue = (value: unknown): number | null => Number(value ?? 0) || null

/** Empty for none; every type but snow tyres reads as summer tyres. */
export function tyreName(value: unknown, choices = tyreChoices()): string {
  const tyre = normalizeTyreValue(value)
  if (tyre === null) return ''
  const shown = tyre === Tyre.snow ? Tyre.snow : Tyre.summer
  return choices.find((choice) => choice.value === shown)?.label ?? ''
}

/** Whether the car is on loan from another company. One without an owner's name is taken for our own. */
function shouldWarnForCompany(companyName: unknown): boolean {
  const name = toText(companyName).trim().toUpperCase()
  return name !== '' && !OWN_COMPANY_PREFIXES.some((prefix) => name.startsWith(prefix))
}

/** The tyres taken off another company's car have to go back with it. */
export const showTyreWarning = (carTyre: unknown, tyreAsRead: unknown, companyName: unknown) =>
  normalizeTyreValue(carTyre) !== normalizeTyreValue(tyreAsRead) && shouldWarnForCompany(companyName)
