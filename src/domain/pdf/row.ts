/** One row of a form's PDF table. Without a flag it is a label and its value. */
export interface PdfRow {
  label?: string | null
  /** An HTML fragment in a content row, plain text in any other. */
  value?: string | number | null
  isTitle?: boolean
  hasImages?: boolean
  /** Addresses, or records that hold one. */
  images?: (string | object)[]
  /** A paragraph of the contract; the renderer sets it. */
  hasContent?: boolean
  /** The value runs over several lines. */
  textHeight?: boolean
}

export const titleRow = (label: string): PdfRow => ({ label, isTitle: true })

export const textRow = (label: string, value: PdfRow['value']): PdfRow => ({ label, value })

export const imageRow = (label: string, images?: string[] | null): PdfRow => ({
  label,
  hasImages: true,
  images: images ?? [],
})
