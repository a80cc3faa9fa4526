export function toDataUrl(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })
}

const DATA_PREFIX = /^data:(.*?);base64,/

export const toBase64 = async (content: Blob) => (await toDataUrl(content)).replace(DATA_PREFIX, '')

/** Decodes Base64 text, bare or as a data address; `type` serves when the text names none. */
export function fromBase64(text: string, type = ''): Blob {
  const bytes = Uint8Array.from(atob(text.replace(DATA_PREFIX, '')), (char) => char.charCodeAt(0))
  return new Blob([bytes], { type: DATA_PREFIX.exec(text)?.[1] || type })
}
