const FORBID_TAGS = ['form', 'input', 'button', 'select', 'textarea', 'dialog', 'audio', 'video']
/** A followed link would take the web view away from the app. */
const FORBID_ATTR = ['href', 'popover', 'tabindex']

const styledElements = (root: Element, selector: string) =>
  [...root.querySelectorAll(selector)].filter((element) => element instanceof HTMLElement)

/** Copies each sheet's plain rules onto the elements they match, so that no sheet reaches the app's page. */
function inlineStyleSheets(root: Element) {
  const sheets = [...root.querySelectorAll('style')]
  const rules = sheets.flatMap(({ sheet }) => [...(sheet?.cssRules ?? [])])
  // Written last to first, each in front of what is there: later rules and the element's own style win.
  for (const rule of rules.reverse()) {
    if (!(rule instanceof CSSStyleRule) || !CSS.supports(`selector(:is(${rule.selectorText}))`)) continue
    for (const { style } of styledElements(root, rule.selectorText)) {
      style.cssText = rule.style.cssText + style.cssText
    }
  }
  sheets.forEach((sheet) => sheet.remove())
}

/**
 * Makes the server's rich text safe for `v-html`. Text, tables, pictures and their styles stay; nothing in
 * it can run, restyle the app, borrow the app's classes or draw outside its own box.
 */
export async function sanitizeHtml(html: string): Promise<string> {
  if (!html) return ''
  const { default: purifier } = await import('dompurify')
  const body = purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS,
    FORBID_ATTR,
    ALLOW_DATA_ATTR: false,
    FORCE_BODY: true,
    RETURN_DOM: true,
  }) as HTMLElement

  inlineStyleSheets(body)
  for (const element of styledElements(body, '*')) {
    element.removeAttribute('class')
    element.removeAttribute('id')
  }

  // Paint containment clips everything inside, fixed boxes included.
  const box = body.ownerDocument.createElement('div')
  box.style.cssText = 'contain: paint; overflow-x: auto'
  box.append(...body.childNodes)
  // Serialising may change how markup parses, so the purifier has the last word.
  return purifier.sanitize(box.outerHTML)
}
