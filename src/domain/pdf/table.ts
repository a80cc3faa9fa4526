import { toArray, toRecord, toText } from '@/domain/values'
import { tr } from '@/locales'
import { getPdfImageList } from './photos'
import { titleRow, type PdfRow } from './row'

/** The renderer's own copy of a row. */
export interface TableRow<Photo = string> extends Omit<PdfRow, 'images'> {
  label: string
  value: string
  images: Photo[]
}

export function normalizePdfTableData(rows: unknown): TableRow[] {
  return toArray(rows).map((entry) => {
    const row = toRecord(entry)
    const images = row.hasImages ? getPdfImageList(row.images) : []
    return { ...row, label: toText(row.label), value: toText(row.value), images }
  })
}

const OPENING_TAG = /<[a-z][^>]*>/gi
const attribute = (name: string) => new RegExp(`(\\s${name}\\s*=\\s*)(["'])(.*?)\\2`, 'is')

function addStyle(tag: string, style: string): string {
  if (!attribute('style').test(tag)) return tag.replace(/\/?>$/, ` style="${style}"$&`)
  return tag.replace(attribute('style'), `$1$2$3;${style}$2`)
}

/** Gives each tag the styles of the classes that it names. */
function batchAddStyleToClasses(html: string, styles: [className: string, style: string][]): string {
  return html.replace(OPENING_TAG, (tag) => {
    const classes = attribute('class').exec(tag)?.[3]?.toLowerCase() ?? ''
    return styles.reduce(
      (styled, [name, style]) => (classes.includes(name) ? addStyle(styled, style) : styled),
      tag,
    )
  })
}

/** The contract's editor marks indents by class, and its style sheet does not come along. */
const INDENTS = [1, 2, 3].map((level): [string, string] => [
  `ql-indent-${level}`,
  `padding-left:${level * 3}em;list-style-position:inside`,
])

/** The rows that a contract adds: one for each section after a "##". Their HTML is not sanitised yet. */
export function contractRows(
  html: string | null | undefined,
  extraRows: (PdfRow | null | undefined)[],
): PdfRow[] {
  if (!html) return []
  const sections = html.split('##').slice(1)
  return [
    titleRow(tr('合同协议')),
    ...sections.map((section) => ({ hasContent: true, value: batchAddStyleToClasses(section, INDENTS) })),
    ...extraRows.filter((row) => row != null),
  ]
}
