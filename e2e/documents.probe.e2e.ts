/*
 * Exercises the documents page, opened afresh for each test: rendering a record to PDF, printing a
 * form and choosing a document file. The PDF test builds awkward input in the browser and in route
 * handlers, measures the temporary print layout while it exists, then inspects the downloaded
 * file. The other two read their results from the page's output element.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './support/index.ts'
import { downloadPdf } from './support/pdf.ts'

test.beforeEach(({ app }) => app.open('/documents'))

/** Resolves how far each printed page's table ends above the page's lower edge. */
const watchPrintLayout = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number[]>((resolve) => {
        // A missing element gives NaN, which turns the minimum NaN as well and fails the later
        // comparison instead of slipping past it.
        const bottomOf = (element: Element | null) => element?.getBoundingClientRect().bottom ?? NaN
        // The sheets are gone once the PDF is done, so they are measured on the first mutation
        // that shows them. Later calls to resolve have no effect.
        new MutationObserver(() => {
          const sheets = [...document.querySelectorAll('#printPage > *')]
          if (sheets.length > 0)
            resolve(sheets.map((sheet) => bottomOf(sheet) - bottomOf(sheet.lastElementChild)))
        }).observe(document.body, { childList: true, subtree: true })
      }),
  )

const clause = '请在约定时间加满油后还车，超时将收取延长费用。Late returns are charged by the hour. '
/**
 * The join puts a marker between the eight pieces, so the first one stands before any marker and
 * should vanish. The fourth holds an image whose error handler would throw if it ran, and a style
 * element.
 */
const CONTRACT = [
  '<p>Dropped: it stands before the first marker.</p>',
  `<h3>第一条</h3><ol><li>${clause}</li><li class="ql-indent-1" style="color:#c00">${clause}</li></ol>`,
  '<table><tr><th>项目</th><th>金额</th></tr><tr><td>NOC</td><td>20,000 JPY</td></tr></table>',
  '<img src="/photos/seal" width="80"><img src="x" onerror="throw new Error(`ran`)"><style>p{color:#036}</style><p>印</p>',
  ...[4, 5, 6, 7].map((number) => `<h3>第${number}条</h3><p>${clause.repeat(6)}</p>`),
].join('<p>##</p>')

test('a record with photos and a contract becomes a PDF whose rows are all whole', async ({ app, page }) => {
  const requested: string[] = []
  // Names are recorded before the 404 branch, so the list also holds requests that fail.
  await page.route('/photos/*', async (route) => {
    const name = route.request().url().split('/').at(-1) ?? ''
    requested.push(name)
    if (name === 'gone') return route.fulfill({ status: 404 })
    // No image type: the bytes must tell.
    await route.fulfill({ body: (await app.jpeg()).buffer, contentType: 'application/octet-stream' })
  })
  // Nothing is painted behind the strokes, so the signature has a transparent background. Its
  // width of 300 turns up again in the picture widths below.
  const webp = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 100 })
    canvas.getContext('2d')?.strokeText('A signature, on nothing', 90, 50)
    return canvas.toDataURL('image/webp')
  })
  const photos = (label: string, ...images: unknown[]) => ({ label, hasImages: true, images })
  // The rows mix markup that must stay text, a value of 0, enough lines to need a page break, the
  // string 'null' and a photo that cannot be loaded. An image may be a plain path or an object
  // with originalUrl.
  const rows = [
    { label: '订单详情', isTitle: true },
    { label: '备注', value: '<b>as text</b>\nsecond line' },
    ...Array.from({ length: 26 }, (_, index) => ({ label: `项目 ${index + 1}`, value: index })),
    photos('车辆照片', ...[1, 2, 3, 4, 5].map((number) => `/photos/${number}`), 'null', '/photos/gone'),
    photos('ETC卡照片', { originalUrl: '/photos/1' }),
  ]
  const head = ['取车/合约', '2026-03-05 09:30', '田中 健太']
  await page
    .getByLabel('PDF arguments')
    .fill(JSON.stringify([...head, rows, CONTRACT, photos('客户签字', webp)]))

  // The watcher comes first, so that it is in place before the click starts the rendering.
  const [gaps, pdf] = await Promise.all([
    watchPrintLayout(page),
    downloadPdf(page.getByRole('button', { name: 'Render' })),
  ])
  await app.expectToast('PDF生成成功')
  await expect(page.locator('#pages, #printPage')).toHaveCount(0)

  // The slash in the title and the colon in the time both become hyphens in the file name.
  expect(pdf.name).toBe('取车-合约_2026-03-05 09-30.pdf')
  expect(pdf.pages).toHaveLength(3)
  // A gap is the sheet's lower edge minus its last child's: edges at 1000 and 985 give 15, and a
  // negative gap would mean a table cut off.
  expect(Math.min(...gaps)).toBeGreaterThanOrEqual(10)
  // Each page starts with its raster; a quarter of the cell for a photo, half for a card.
  const widths = pdf.pages.flatMap((pictures) => pictures.slice(1).map(({ width }) => Math.round(width)))
  // Five photos, the card and the signature make seven; 'null' and the missing photo leave no
  // picture.
  expect(widths).toEqual([106, 106, 106, 106, 106, 217, 106])
  // Seven pictures are placed but six widths remain, since photo 1 serves both a row and the card.
  // It is also fetched just once.
  expect(pdf.pictureWidths.filter((width) => width !== 833)).toEqual([1200, 1200, 1200, 1200, 1200, 300])
  expect(requested.filter((name) => name === '1')).toHaveLength(1)
})

test('the printout holds what was typed, as text, and its frame goes again', async ({ page }) => {
  // Inserted as markup, this would close the text area early, add a picture and decode the entity.
  // The expected zero pictures and the unchanged remark rule that out.
  const remark = '</textarea><img src=x> &amp;'
  await page.getByLabel('Name').fill('田中')
  await page.getByLabel('Remark').fill(remark)
  await page.getByLabel('Paid').check()
  await page.getByLabel('Fuel').selectOption('Half')
  await page.getByRole('button', { name: 'Print' }).click()

  // Compared as JSON text, so the order of the keys matters too.
  const printed = { values: ['田中', remark, 'Half'], ticked: 1, buttonShown: false, pictures: 0 }
  await expect(page.locator('output')).toHaveText(JSON.stringify(printed))
  await expect(page.locator('#myIframe')).toHaveCount(0)
})

test('the document chooser takes a PDF and refuses a photo', async ({ app, page }) => {
  const pick = page.getByRole('button', { name: 'Pick' })
  await app.choosePhotos(pick)
  await expect(page.locator('output')).toContainText('media not allowed')

  // Waiting starts before the click, or the chooser event could be missed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), pick.click()])
  // The upper-case extension must still be reported as type pdf, and the four bytes of content
  // give the size 4.
  await chooser.setFiles({ name: '見積.PDF', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  await expect(page.locator('output')).toContainText('"fileName":"見積.PDF","fileSize":4,"fileType":"pdf"')
})
