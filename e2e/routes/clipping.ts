import type { Page } from '@playwright/test'
import { LANGUAGES, readCatalogues, textsOf } from '../../scripts/texts/catalogues.ts'

export type Language = (typeof LANGUAGES)[number]

const readRows = () =>
  [...readCatalogues().values()].flatMap((catalogue) =>
    Object.entries(catalogue).map(([name, row]) => textsOf(name, row)),
  )

export const wordingOf = (language: Language) =>
  new Set(readRows().map((texts) => texts[LANGUAGES.indexOf(language)]?.trim()))

/** One of the app's texts in another language. */
export const translate = (text: string, language: Language) =>
  readRows().find(([chinese]) => chinese === text)?.[LANGUAGES.indexOf(language)] ?? ''

/** What does not fit on the top page. Data may end in an ellipsis or break anywhere; the app's own `wording` may not. */
export async function findClipping(page: Page, wording: ReturnType<typeof wordingOf>) {
  const misfits = await page.evaluate(measureTexts)
  return misfits
    .filter(({ text, fault }) => !['shortened', 'split word'].includes(fault) || wording.has(text))
    .map(({ text, fault }) => `${fault}: ${text}`)
}

function measureTexts() {
  const SLACK_PX = 1.5
  const screen = document.querySelector('[data-page][data-top]') ?? document.body
  const isShown = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true })

  /** Walks outwards through the boxes that hold a line of text. */
  function faultOf(line: DOMRect, parent: Element) {
    const scrolls = { across: false, down: false }
    for (let box: Element | null = parent; box && screen.contains(box); box = box.parentElement) {
      const { overflowX, overflowY, textOverflow, webkitLineClamp, position, maskImage } =
        getComputedStyle(box)
      const { left, right, top, bottom, width, height } = box.getBoundingClientRect()
      // Folded away, or meant for screen readers only.
      if (overflowX !== 'visible' && Math.min(width, height) <= 1) return
      // A preview that fades out is cut on purpose.
      scrolls.down ||= maskImage !== 'none'
      // The letters' box is taller than a tight line, so a line counts as cut from a quarter of its height.
      const margin = line.height / 4
      const isBeside = !scrolls.across && (line.left < left - SLACK_PX || line.right > right + SLACK_PX)
      const isBeyond = !scrolls.down && (line.top + margin < top || line.bottom - margin > bottom)
      if (isBeside && box.matches('main, [data-page]')) return 'off the screen'
      if ((isBeside && /hidden|clip/.test(overflowX)) || (isBeyond && /hidden|clip/.test(overflowY))) {
        if (textOverflow === 'ellipsis' || webkitLineClamp !== 'none') return 'shortened'
        // The actions behind a row wait wholly beside it.
        return line.left >= right && parent.closest('button') ? undefined : 'cut off'
      }
      if ((isBeside || isBeyond) && box.matches('button, [role=tab], dt, dd, time')) return 'spilling'
      // Badges and the like stand outside their box on purpose.
      if (position === 'absolute' && box === parent) return
      scrolls.across ||= /auto|scroll/.test(overflowX)
      scrolls.down ||= /auto|scroll/.test(overflowY)
    }
  }

  const range = document.createRange()
  const splitsWord = (node: Node) =>
    [...(node.textContent ?? '').matchAll(/[a-z]+/gi)].some(({ 0: word, index }) => {
      range.setStart(node, index)
      range.setEnd(node, index + word.length)
      return range.getClientRects().length > 1
    })

  const misfits: { text: string; fault: string }[] = []
  const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const [text, parent] = [node.textContent?.trim(), node.parentElement]
    if (!text || !parent || !isShown(parent)) continue
    range.selectNode(node)
    const fault = [...range.getClientRects()].map((line) => faultOf(line, parent)).find(Boolean)
    if (fault) misfits.push({ text, fault })
    else if (splitsWord(node)) misfits.push({ text, fault: 'split word' })
  }

  const ruler = document.createElement('canvas').getContext('2d')
  for (const field of screen.querySelectorAll<HTMLInputElement>('input[placeholder]')) {
    if (!ruler || !isShown(field)) continue
    const { fontSize, fontFamily } = getComputedStyle(field, '::placeholder')
    const { paddingLeft, paddingRight } = getComputedStyle(field)
    ruler.font = `${fontSize} ${fontFamily}`
    const room = field.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight)
    if (ruler.measureText(field.placeholder).width > room + SLACK_PX)
      misfits.push({ text: field.placeholder, fault: 'placeholder cut off' })
  }
  return misfits
}
