import { reactive, ref } from 'vue'
import { getCopyableMessageText } from '@/domain/im/actions/rules'
import type { ImMessage } from '@/domain/im/message'
import { tr } from '@/locales'
import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import type { Chat } from '../context'

/** A message's whole text onto the clipboard, or into a sheet where any part of it can be selected. */
export function useCopy({ composer }: Chat) {
  /** Empty while the sheet is closed. */
  const partialCopyText = ref('')

  async function copyMessageText(message: ImMessage) {
    const text = getCopyableMessageText(message)
    if (!text) return showToast(tr('无法复制'))
    if ((await attempt(copyText(text))).ok) showToast(tr('已复制'), { icon: 'success' })
    else showToast(tr('复制失败'))
  }

  function openPartialCopyPanel(message: ImMessage) {
    partialCopyText.value = getCopyableMessageText(message)
    if (!partialCopyText.value) return showToast(tr('无法复制'))
    composer.closeAccessoryPanels()
  }

  return reactive({
    partialCopyText,
    copyMessageText,
    openPartialCopyPanel,
    closePartialCopyPanel: () => void (partialCopyText.value = ''),
  })
}
