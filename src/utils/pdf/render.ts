import { sliceIntoPages, type Span } from '@/domain/pdf/paging'
import { isPdfImageDataUrl } from '@/domain/pdf/photos'
import { fillBackground, withCanvas } from '@/platform/canvas'
import {
  A4,
  waitForImagesLoaded,
  withRaster,
  writePdf,
  type PdfPage,
  type PlacedPicture,
} from '@/platform/pdf'
import { fetchPdfImageDataUrl } from './photos'

/** A picture that cannot be had leaves its place blank. */
const loadPicture = (url: string) => fetchPdfImageDataUrl(url).catch(() => false as const)

function boxWithin(parent: Element, element: Element) {
  const origin = parent.getBoundingClientRect()
  const { left, top, width, height } = element.getBoundingClientRect()
  return { left: left - origin.left, top: top - origin.top, width, height }
}

const PHOTO = 'img[data-pdf-format]'
const SHEET_SCALE = 1.4

function collectPdfImageInfo(sheet: HTMLElement): PlacedPicture[] {
  return [...sheet.querySelectorAll<HTMLImageElement>(PHOTO)]
    .filter(({ naturalWidth, src }) => naturalWidth > 0 && isPdfImageDataUrl(src))
    .map((photo) => ({
      imageSource: photo.src,
      imageFormat: photo.dataset.pdfFormat || 'JPEG',
      ...boxWithin(sheet, photo),
    }))
    .filter(({ width, height }) => width > 0 && height > 0)
}

async function sheetToPage(sheet: HTMLElement): Promise<PdfPage> {
  await waitForImagesLoaded(sheet)
  const photos = collectPdfImageInfo(sheet)
  const options = { scale: SHEET_SCALE, loadPicture, omit: PHOTO }
  const imageSource = await withRaster(sheet, options, (canvas) => canvas.toDataURL('image/png'))
  return { raster: { imageSource, imageFormat: 'PNG', left: 0, top: 0, ...A4 }, photos }
}

/** One page for each A4-sized element; photos marked with `data-pdf-format` keep their resolution. */
export async function sheetsToPdf(sheets: HTMLElement[]): Promise<Blob> {
  if (sheets.length === 0) throw new Error('No PDF pages to print')
  return writePdf(await Promise.all(sheets.map(sheetToPage)))
}

const SCREEN_SCALE = 2
const SCREEN_MARGIN = 20

const cutOut = (raster: HTMLCanvasElement, { top, bottom }: Span) =>
  withCanvas({ width: raster.width, height: (bottom - top) * SCREEN_SCALE }, (context) => {
    // The raster can end a pixel short, which JPEG would show as a black line.
    fillBackground(context)
    context.drawImage(raster, 0, -top * SCREEN_SCALE)
    return context.canvas.toDataURL('image/jpeg', 0.92)
  })

/** A part of a phone's screen as it stands, a point for a pixel, down the middle of as many pages as it takes. */
export async function screenToPdf(screen: HTMLElement): Promise<Blob> {
  await waitForImagesLoaded(screen)
  const { clientWidth: width, clientHeight: height } = screen
  const blocks = [...screen.querySelectorAll('*')].map((element) => {
    const box = boxWithin(screen, element)
    return { top: Math.floor(box.top), bottom: Math.floor(box.top + box.height) }
  })
  const slices = sliceIntoPages(height, A4.height - 2 * SCREEN_MARGIN, blocks)
  const place = { imageFormat: 'JPEG', left: (A4.width - width) / 2, top: SCREEN_MARGIN, width }

  const pages = await withRaster(screen, { scale: SCREEN_SCALE, loadPicture }, (raster) =>
    Promise.all(
      slices.map(async (slice) => ({
        raster: { ...place, height: slice.bottom - slice.top, imageSource: await cutOut(raster, slice) },
      })),
    ),
  )
  return writePdf(pages)
}
