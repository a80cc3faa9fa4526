/** A one-page PDF of a few lines of plain ASCII text. */
export function drawPdf(lines: string[]): string {
  // Backslashes and parentheses delimit PDF strings, so they are escaped. The ' operator moves
  // down a line before it shows text: the first baseline is 800 - 28 = 772.
  const text = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) '`).join(' ')
  const content = `BT /F1 16 Tf 28 TL 60 800 Td ${text} ET`
  const font = '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>'
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 ${font}>>>>>>`,
    `<</Length ${content.length}>>\nstream\n${content}\nendstream`,
  ]
  // One more than the objects, for the free entry numbered 0.
  const size = objects.length + 1
  let body = '%PDF-1.4\n'
  let table = `xref\n0 ${size}\n0000000000 65535 f \n`
  for (const [index, object] of objects.entries()) {
    // The offset is taken before the object is appended. String length equals the byte offset only
    // for ASCII.
    table += `${String(body.length).padStart(10, '0')} 00000 n \n`
    body += `${index + 1} 0 obj\n${object}\nendobj\n`
  }
  return `${body}${table}trailer\n<</Size ${size}/Root 1 0 R>>\nstartxref\n${body.length}\n%%EOF\n`
}
