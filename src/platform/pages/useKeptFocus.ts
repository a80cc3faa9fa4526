import { watch, type Ref } from 'vue'

const TAKES_TEXT = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable]'

/** A covered page is inert, and so loses the focus. It gets it back on coming back on top. */
export function useKeptFocus(frame: Readonly<Ref<HTMLElement | null>>, isTop: () => boolean) {
  let focused: HTMLElement | null | undefined

  function restore() {
    if (!focused || !frame.value) return
    const { activeElement } = document
    // A prompt lies outside all pages. One that has just closed may still hold the focus, which is then free.
    const holder = activeElement?.closest('.page-frame') ?? frame.value
    const isTaken = activeElement !== document.body && holder === frame.value
    const dialog = frame.value.querySelector('[aria-modal=true]')
    const isBehind = dialog !== null && !focused.closest('[aria-modal=true]')
    const raisesKeyboard = focused.matches(TAKES_TEXT) && !matchMedia('(pointer: fine)').matches
    if (!isTaken && !isBehind && !raisesKeyboard) focused.focus({ preventScroll: true })
  }

  // Before the drawing that makes the page inert, and after the one that ends it.
  watch(isTop, (isUncovered) => {
    if (!isUncovered) focused = frame.value?.querySelector<HTMLElement>(':focus')
  })
  watch(isTop, (isUncovered) => isUncovered && restore(), { flush: 'post' })
}
