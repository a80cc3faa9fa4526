/** What is a number in typed or pasted text; full-width digits from a Japanese keyboard count. */
export function numberText(typed: string, { integer = false, signed = false } = {}): string {
  const plain = typed.normalize('NFKC').replace('。', '.').trim()
  const [whole = '', ...fractions] = plain.replace(/[^\d.]/g, '').split('.')
  const sign = signed && /^[-−ー]/.test(plain) ? '-' : ''
  return sign + (integer || fractions.length === 0 ? whole : `${whole}.${fractions.join('')}`)
}
