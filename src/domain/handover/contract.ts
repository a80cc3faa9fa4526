/** The type under which the server keeps the pick-up's contract. */
export const PICK_UP_CONTRACT = 2

/** A contract language is its position here: Chinese, English, Japanese, Korean. */
const TEXT_FIELDS = ['descriptionZh', 'descriptionEn', 'descriptionJp', 'descriptionKr'] as const

export type ContractTexts = Partial<Record<(typeof TEXT_FIELDS)[number], string | null>>

/** The contract's editors put a paragraph holding only "##" in front of each section. */
const MARKER = /<p(?:\s[^>]*)?>##<\/p>/i

const clean = (section: string) =>
  section.trim().replace(/\s+/g, ' ').replaceAll(' >', '>').replaceAll('< ', '<')

function groupH2WithContent(html: string): string {
  const sections = html.split(MARKER).slice(1)
  return sections.length > 0 ? sections.map(clean).join(' ') : html
}

/** The contract in one language, cut at its markers. It is still the server's HTML: sanitise it. */
export function getContractHtml(
  content: ContractTexts | null | undefined,
  language: number | string,
): string {
  const field = TEXT_FIELDS[Number(language) || 0]
  return groupH2WithContent((field && content?.[field]) || '')
}
