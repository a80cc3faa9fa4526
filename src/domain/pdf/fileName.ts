export interface PdfNaming {
  fileName?: string
  fileNamePrefix?: string
}

/** Separators, what some file system reserves, and what a file address would read as its own. */
const RESERVED = /[/\\:*?"<>|#%\p{Cc}]/gu

export function resolvePdfOutputFileName(title: string, time: string, naming?: PdfNaming | null): string {
  const prefix = (naming?.fileNamePrefix || title || 'document').trim()
  const name = naming?.fileName?.trim() || `${prefix}_${time}.pdf`
  return (/\.pdf$/i.test(name) ? name : `${name}.pdf`).replace(RESERVED, '-')
}
