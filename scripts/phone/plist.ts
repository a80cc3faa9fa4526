/**
 * Turns nested values into property list XML: toXml and plistEntries call each other to go down
 * through dictionaries, and plistFile puts the document header around the outermost one.
 */
type Value = string | boolean | Value[] | { [key: string]: Value }

/**
 * The ampersand goes first, or the one in a fresh `&lt;` would be escaped again.
 */
const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

function toXml(value: Value): string {
  if (typeof value === 'boolean') return `<${value}/>`
  if (typeof value === 'string') return `<string>${escape(value)}</string>`
  return Array.isArray(value)
    ? `<array>${value.map(toXml).join('')}</array>`
    : `<dict>\n${plistEntries(value)}</dict>`
}

export const plistEntries = (entries: Record<string, Value>) =>
  Object.entries(entries)
    .map(([key, value]) => `\t<key>${key}</key>\n\t${toXml(value)}\n`)
    .join('')

export const plistFile = (entries: Record<string, Value>) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
${toXml(entries)}
</plist>
`
