export const DEFAULT_PDF_LOGO = '/static/logo.png'

const SORLAN = '/static/brandLogo/sorlan.png'
const MOL = '/static/brandLogo/mol.png'
const TIZ = '/static/brandLogo/tiz.png'
const BEXUN = '/static/brandLogo/bexun.jpg'

const logoBySource: Record<number, string> = {
  1: SORLAN,
  2: MOL,
  3: TIZ,
  5: SORLAN,
  6: TIZ,
  7: BEXUN,
  8: TIZ,
  9: BEXUN,
}

/** The logo of the brand under which the customer booked. */
export const getPdfLogoByOrderSource = (source: unknown) => logoBySource[Number(source)] ?? DEFAULT_PDF_LOGO
