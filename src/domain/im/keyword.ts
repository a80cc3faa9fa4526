import { textOf } from './wire'

/** Whether one of the texts holds the keyword, in any case. Every text holds the empty one. */
export function holdsKeyword(texts: readonly unknown[], keyword: string): boolean {
  const sought = keyword.toLowerCase()
  return texts.some((text) => textOf(text).toLowerCase().includes(sought))
}
