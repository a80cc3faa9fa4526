import { expect, it } from 'vitest'
import { resolvePdfOutputFileName } from './fileName'
import { paginate, sliceIntoPages } from './paging'
import { resolvePdfImageMimeType } from './photos'
import { contractRows, normalizePdfTableData } from './table'

it.each([
  [[400, 317], [[400, 317]]],
  [
    [400, 318, 499],
    [[400], [318, 499]],
  ],
  [
    [900, 30],
    [[], [900], [30]],
  ],
  [[], [[]]],
])('deals rows of %j to pages, counting the head, the margins and the frame', (heights, pages) => {
  expect(paginate(heights, heights, { pageHeight: 842, frameHeight: 24, headHeight: 100 })).toEqual(pages)
})

it('cuts a screen above a block that fits a page, and through one that does not', () => {
  const blocks = [
    { top: 80, bottom: 120 },
    { top: 130, bottom: 260 },
  ]
  expect(sliceIntoPages(260, 100, blocks).map(({ bottom }) => bottom)).toEqual([80, 180, 260])
})

it.each([
  ['取车', { fileName: ' a.PDF ' }, 'a.PDF'],
  ['取车', { fileName: '../a\\b' }, '..-a-b.pdf'],
  ['取车', { fileName: ' ', fileNamePrefix: ' MV1 ' }, 'MV1_09-30.pdf'],
  ['', null, 'document_09-30.pdf'],
])('names the PDF of "%s" with %j', (title, naming, name) => {
  expect(resolvePdfOutputFileName(title, '09:30', naming)).toBe(name)
})

it('copies rows as text, with only their usable photos', () => {
  const images = [' a ', { url: '', src: 'b' }, '-', 'NULL', null, {}]
  expect(normalizePdfTableData([7, { value: 0, hasImages: true, images }])).toMatchObject([
    { label: '', value: '' },
    { value: '0', images: ['a', 'b'] },
  ])
  expect(normalizePdfTableData('rows')).toEqual([])
})

it('adds the extra rows only after a contract, whose indents become styles', () => {
  const extra = [null, { label: '签字' }]
  expect(contractRows('', extra)).toEqual([])
  expect(contractRows('no marker', extra).map(({ label }) => label)).toEqual(['合同协议', '签字'])
  const [, section] = contractRows(
    'x##<p class="QL-indent-2"><li style="color:red" class="a ql-indent-1">',
    [],
  )
  expect(section?.value).toMatch(
    /^<p class="QL-indent-2" style="padding-left:6em.*<li style="color:red;padding-left:3em/,
  )
})

it.each([
  ['a.png', '', 'Image/JPG; q=1', 'image/jpeg'],
  ['a.png', 'RIFF\n234WEBP', 'text/plain', 'image/webp'],
  ['a.GIF?b.png', 'junk', '', 'image/gif'],
  ['a?b.png', '', '', 'image/jpeg'],
])('types %s starting with %j and sent as "%s"', (source, start, contentType, type) => {
  expect(
    resolvePdfImageMimeType(
      source,
      Uint8Array.from(start, (char) => char.charCodeAt(0)),
      contentType,
    ),
  ).toBe(type)
})
