import { splitList } from '@/domain/values'

export interface PlatformEquipment {
  name: string
  quantity: string
  extra: string
}

function toRow(piece: string, extra = ''): PlatformEquipment {
  const star = piece.indexOf('*')
  if (star < 1) return { name: piece, quantity: '', extra }
  return { name: piece.slice(0, star).trim(), quantity: piece.slice(star + 1).trim(), extra }
}

/** Booking platforms write a package either as "a*1,b*2" or as lines of "a*1  b*2, remark". */
export function parsePlatformEquipments(text: string): PlatformEquipment[] {
  const lineEnd = /[;\r\n]/
  if (!lineEnd.test(text)) return splitList(text).map((piece) => toRow(piece))
  return splitList(text, lineEnd).flatMap((line) => {
    const [names = '', ...remarks] = line.split(',')
    const extra = splitList(remarks.join()).join(', ')
    return splitList(names, /\s{2,}/).map((piece) => toRow(piece, extra))
  })
}
