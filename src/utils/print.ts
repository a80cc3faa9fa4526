export interface PrintOptions {
  /** A selector of elements that are left out of the printout. */
  noPrint?: string
  onStart?: () => void
  onEnd?: () => void
}

/** Markup holds what a control began with, not what the user has made of it. */
function writeCurrentValues() {
  for (const input of document.querySelectorAll('input')) {
    if (input.type === 'checkbox' || input.type === 'radio') input.defaultChecked = input.checked
    else if (input.type === 'text') input.defaultValue = input.value
  }
  for (const area of document.querySelectorAll('textarea')) area.textContent = area.value
  for (const option of document.querySelectorAll<HTMLOptionElement>('select:not([multiple]) option')) {
    option.defaultSelected = option.selected
  }
}

async function load(view: Window, html: string) {
  view.document.open()
  // Opening a document drops its window's listeners.
  const loaded = new Promise((resolve) => view.addEventListener('load', () => setTimeout(resolve)))
  view.document.write(html)
  view.document.close()
  await loaded
}

/** Prints one element, with the page's styles, through a hidden frame. */
export async function printElement(target: string | Element, options: PrintOptions = {}) {
  const sheets = [...document.querySelectorAll('style, link')].map(({ outerHTML }) => outerHTML)
  const hiding = `<style>${options.noPrint || '.no-print'} { display: none !important }</style>`
  writeCurrentValues()
  const element = typeof target === 'string' ? document.querySelector(target) : target
  if (!element) return

  const frame = Object.assign(document.createElement('iframe'), { id: 'myIframe' })
  frame.style.cssText = 'position: absolute; top: -10px; left: -10px; width: 0; height: 0; border: 0'
  document.body.append(frame)
  try {
    const view = frame.contentWindow
    if (!view) throw new Error('The print frame has no window')
    await load(view, ['<!doctype html>', ...sheets, hiding, element.outerHTML].join(''))
    view.focus()
    options.onStart?.()
    if (!view.document.execCommand('print')) view.print()
    options.onEnd?.()
    view.close()
  } finally {
    frame.remove()
  }
}
