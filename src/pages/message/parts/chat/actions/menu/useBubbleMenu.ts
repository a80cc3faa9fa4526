import { computed, reactive, shallowRef, watch } from 'vue'
import { useLongPress } from '@/composables/useLongPress'
import { getMenuActions } from '@/domain/im/actions/rules'
import { onHide, useBackDismiss } from '@/platform/pages'
import { can } from '@/utils/permission'
import type { Chat } from '../../context'
import type { Selection } from '../forward/useSelection'

/** The one menu of the list. No row knows of it, so opening it draws none of them again. */
export function useBubbleMenu({ history, scroll }: Chat, selection: Selection) {
  const press = shallowRef<{ bubble: HTMLElement; x: number; time: number } | null>(null)

  /** Follows the store: the message may be acknowledged or recalled while its menu is open. */
  const active = computed(() => {
    if (!press.value) return null
    const { bubble, x, time } = press.value
    const message = history.messages.find(({ key }) => key === bubble.dataset.key)
    const actions = message ? getMenuActions(message, can, time) : []
    return message && actions.length > 0 ? { message, actions, bubble, x } : null
  })

  function closeBubbleMenu() {
    press.value = null
  }
  watch(active, (menu) => menu ?? closeBubbleMenu())
  // A message that arrives would move the bubble away. Older rows would too, and must not be held back.
  watch(() => (!scroll.drawn.isDrawing && active.value?.bubble) || null, scroll.holdStill)
  useBackDismiss(() => active.value !== null, closeBubbleMenu)
  onHide(closeBubbleMenu)

  let touched: HTMLElement | null = null
  const onMessageLongPress = useLongPress(({ x }) => {
    press.value = touched && { bubble: touched, x, time: Date.now() }
  })

  function isOnBubble({ target }: Event) {
    const bubble = target instanceof Element && target.closest<HTMLElement>('.bubble')
    if (!bubble || selection.multiForwardMode) return false
    touched = bubble
    return true
  }

  return reactive({
    active,
    closeBubbleMenu,
    /** For `v-on` on the list, on behalf of all its bubbles. */
    listeners: {
      pointerdown: (event: PointerEvent) => isOnBubble(event) && onMessageLongPress.pointerdown(event),
      contextmenu: (event: MouseEvent) => isOnBubble(event) && onMessageLongPress.contextmenu(event),
    },
  })
}
