import { toNumber, toText, type Id } from '@/domain/values'

/** A piece of equipment that the customer chose ahead of the pick-up. */
export interface PreselectLine {
  equipmentId?: Id
  equipmentName?: string
  name?: string
  label?: string
  quantity?: number | string
}

const hasText = (piece: string) => piece.trim() !== ''

/** The names in an equipment text: either "name,count;name,count;" or "name,name". */
export function packageOutTxt(text?: string | null): string[] {
  if (!text) return []
  if (!text.includes(';')) return text.split(',').filter(hasText)
  return text
    .split(';')
    .filter(hasText)
    .map((entry) => (entry.indexOf(',') > 0 ? entry.slice(0, entry.indexOf(',')) : entry).trim())
}

export function buildCustomerPackageOut(lines: readonly PreselectLine[]): string {
  return lines
    .map((line) => ({
      name: toText(line.equipmentName || line.name || line.label || line.equipmentId),
      quantity: toNumber(line.quantity),
    }))
    .filter(({ name, quantity }) => name && quantity > 0)
    .map(({ name, quantity }) => `${name}x${quantity}`)
    .join(',')
}
