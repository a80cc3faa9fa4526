/*
 * Checks which review states let a form's PDF be sent, and how a PDF's description is cleaned up
 * and judged usable.
 */
import { expect, it } from 'vitest'
import { describeFormPdfFile, isFormPdfSendableStatus } from './pdfShare'

// Statuses are passed as text, and the kind is trimmed and lower-cased before it is compared.
it.each([
  [' Pickup ', [0, 1, 2, 4, 9]],
  ['accident', [0, 2]],
  ['return', [2]],
  ['unlisted', [2]],
])('lets a form of the kind "%s" be sent at %j', (kind, statuses) =>
  expect([0, 1, 2, 3, 4, 9].filter((status) => isFormPdfSendableStatus(kind, `${status}`))).toEqual(statuses),
)

// A blank temporary path gives way to the lasting one, and a Blob can replace both, but a blank
// name makes any PDF unusable.
it.each([
  [{ fileName: ' a.pdf ', tempFilePath: ' ', filePath: ' _doc/a ', fileSize: 12.6 }, ['_doc/a', 13, true]],
  [{ fileName: 'a.pdf', fileObject: new Blob(), fileSize: -4 }, ['', 0, true]],
  [{ fileName: 'a.pdf', fileSize: 'big' }, ['', 0, false]],
  [{ fileName: ' ', tempFilePath: '_tmp/a', filePath: '_doc/a' }, ['_tmp/a', 0, false]],
  [null, ['', 0, false]],
])('describes %j', (pdf, expected) => {
  const { filePath, fileSize, isUsable } = describeFormPdfFile(pdf)
  expect([filePath, fileSize, isUsable]).toEqual(expected)
})
