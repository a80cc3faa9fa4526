/** In points; a layout of this many CSS pixels fills the page. */
export const A4 = { width: 595, height: 842 }

export interface PlacedPicture {
  /** A data address. */
  imageSource: string
  imageFormat: string
  left: number
  top: number
  width: number
  height: number
}

export interface PdfPage {
  raster: PlacedPicture
  /** Drawn over the raster, each at its own resolution. */
  photos?: PlacedPicture[]
}

interface RasterOptions {
  scale: number
  /** Gives a picture as a data address, or false to leave it to the web view. */
  loadPicture: (url: string) => Promise<string | false>
  /** A selector of elements that are left out. */
  omit?: string
}

/** Resolves once every picture inside has loaded or failed. */
export const waitForImagesLoaded = (root: Element) =>
  Promise.allSettled(
    [...root.querySelectorAll('img')]
      .filter((image) => !image.complete)
      .map(
        (image) =>
          new Promise((resolve, reject) => {
            image.addEventListener('load', resolve)
            image.addEventListener('error', reject)
          }),
      ),
  )

function showTypedText(copy: Node) {
  // A placeholder would be drawn like an answer.
  if (copy instanceof Element) copy.removeAttribute('placeholder')
  // The renderer puts a text area's text into an attribute, which draws nothing.
  if (copy instanceof HTMLTextAreaElement) copy.textContent = copy.getAttribute('value')
}

/** Lends a picture of an element, on white, for the length of `work`. */
export async function withRaster<Result>(
  element: HTMLElement,
  { scale, loadPicture, omit }: RasterOptions,
  work: (canvas: HTMLCanvasElement) => Result | Promise<Result>,
): Promise<Result> {
  const { domToCanvas } = await import('modern-screenshot')
  const canvas = await domToCanvas(element, {
    scale,
    backgroundColor: 'white',
    // The app has no web fonts.
    font: false,
    fetchFn: loadPicture,
    onCloneEachNode: showTypedText,
    filter: (node) => !(omit && node instanceof Element && node.matches(omit)),
  })
  try {
    return await work(canvas)
  } finally {
    canvas.width = canvas.height = 0
  }
}

/** A photo that the writer refuses is left out; a refused raster fails the document. */
export async function writePdf(pages: PdfPage[]): Promise<Blob> {
  const { jsPDF } = await import('jspdf')
  const pdf = new jsPDF({ unit: 'pt', format: [A4.width, A4.height], compress: true })
  const draw = ({ imageSource, imageFormat, left, top, width, height }: PlacedPicture) =>
    pdf.addImage(imageSource, imageFormat, left, top, width, height)

  pages.forEach(({ raster, photos = [] }, index) => {
    if (index > 0) pdf.addPage()
    draw(raster)
    for (const photo of photos) {
      try {
        draw(photo)
      } catch (error) {
        console.warn('skip pdf image item', error)
      }
    }
  })
  return pdf.output('blob')
}
