import { ref } from 'vue'
import { onShow } from '@/platform/pages'
import { getImFontClass, loadImFontSize } from '@/utils/imFontScale'

/** The message text size as a class: for the page's root, and for its sheets, which are drawn outside it. */
export function useImFontClass() {
  const imFontClass = ref(getImFontClass(loadImFontSize()))
  onShow(() => (imFontClass.value = getImFontClass(loadImFontSize())))
  return imFontClass
}
