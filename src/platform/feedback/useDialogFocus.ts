import { watch, type Ref } from 'vue'

const TAB_STOPS = ':is(a[href], button, input, textarea, [tabindex="0"]):not(:disabled)'

/** While `panel` is drawn it holds the focus, and the Tab key goes round inside it. */
export function useDialogFocus(panel: Readonly<Ref<HTMLElement | null>>) {
  watch(
    panel,
    (element, _, onCleanup) => {
      if (!element) return
      element.addEventListener('keydown', (event) => event.key === 'Tab' && wrapAround(element, event))
      if (element.contains(document.activeElement)) return
      const opener = document.activeElement
      element.focus({ preventScroll: true })
      // Only a button gets the focus back: a text field would raise the keyboard.
      onCleanup(() => opener instanceof HTMLButtonElement && opener.focus({ preventScroll: true }))
    },
    { flush: 'post' },
  )
}

function wrapAround(panel: HTMLElement, event: KeyboardEvent) {
  const stops = [...panel.querySelectorAll<HTMLElement>(TAB_STOPS)]
  if (event.shiftKey) stops.reverse()
  const isLeaving = event.target === stops.at(-1) || (event.shiftKey && event.target === panel)
  if (!isLeaving) return
  event.preventDefault()
  stops[0]?.focus()
}
