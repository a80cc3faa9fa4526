/** Half an emoji, as left by cutting a text to length, would make `encodeURIComponent` throw. */
export const percentEncode = (value: unknown) =>
  encodeURIComponent(String(value ?? '').replace(/\p{Surrogate}/gu, '\uFFFD'))

export function percentDecode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    // A stray "%" was typed, not encoded.
    return text
  }
}
