import { onScopeDispose, ref } from 'vue'
import { getAndroidKeyboardInset } from '@/domain/im/chat/keyboardInset'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { onHide, usePage } from '@/platform/pages'
import { platformName } from '@/platform/runtime'

/** The room to keep below the composer, in px. Only Android may leave a part of the window under the keyboard. */
export function useKeyboardInset() {
  const androidKeyboardInset = ref(0)
  if (platformName !== 'android') return androidKeyboardInset

  const { isVisible } = usePage()
  const { visualViewport } = window
  let base = window.innerHeight
  let keyboard = 0

  function applyAndroidKeyboardInset() {
    // The page may have opened while the keyboard of the one below was still up.
    base = Math.max(base, window.innerHeight)
    const heights = { keyboard, base, window: window.innerHeight, viewport: visualViewport?.height ?? 0 }
    androidKeyboardInset.value = getAndroidKeyboardInset(heights)
  }

  function handleKeyboardHeightChange(height: number) {
    keyboard = isVisible.value ? height : 0
    applyAndroidKeyboardInset()
  }

  onScopeDispose(onKeyboardHeightChange(handleKeyboardHeightChange))
  visualViewport?.addEventListener('resize', applyAndroidKeyboardInset)
  onScopeDispose(() => visualViewport?.removeEventListener('resize', applyAndroidKeyboardInset))
  onHide(() => handleKeyboardHeightChange(0))

  return androidKeyboardInset
}
