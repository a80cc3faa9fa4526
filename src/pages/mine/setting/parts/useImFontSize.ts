import { ref } from 'vue'
import { tr } from '@/locales'
import { showActionSheet, showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { IM_FONT_SIZE_OPTIONS, loadImFontSize, saveImFontSize, type ImFontSize } from '@/utils/imFontScale'

const fontSizeLabel = (size: ImFontSize) => ({ small: tr('小'), normal: tr('标准'), large: tr('大') })[size]

export function useImFontSize() {
  const imFontSize = ref(loadImFontSize())
  onShow(() => (imFontSize.value = loadImFontSize()))

  async function chooseFontSize() {
    const choice = await showActionSheet(IM_FONT_SIZE_OPTIONS.map(fontSizeLabel))
    if (choice === null) return
    const size = saveImFontSize(IM_FONT_SIZE_OPTIONS[choice])
    if (size === imFontSize.value) return
    imFontSize.value = size
    showToast(tr('消息字体已更新'))
  }

  return { imFontSize, fontSizeLabel, chooseFontSize }
}
