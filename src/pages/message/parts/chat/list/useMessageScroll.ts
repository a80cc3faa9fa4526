import { nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { useIsOpen } from '@/composables/useIsOpen'
import { isSameId } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { onShow } from '@/platform/pages'
import { useArrivals } from '../useArrivals'
import type { Conversation } from '../useConversation'
import type { History } from '../useHistory'
import type { ReadSync } from '../useReadSync'
import { useDrawnBlocks } from './useDrawnBlocks'
import { useStickToEnd } from './useStickToEnd'

/** Further from its end than this, the user is reading older messages. */
const NEAR_END_PX = 120
const BELOW_HEADER_PX = 16

/** Keeps the list where the user expects it. */
export function useMessageScroll({ chatId }: Conversation, history: History, read: ReadSync) {
  const scroller = shallowRef<HTMLElement | null>(null)
  const end = useStickToEnd(scroller)
  /** While some are being ticked, the messages that were there. Newer ones wait, since they would move these under a finger. */
  const held = shallowRef<ReadonlySet<string>>()
  const drawn = useDrawnBlocks(() => {
    const { messages } = history
    const first = messages.findIndex(({ key }) => held.value?.has(key))
    return first < 0 ? messages : messages.filter(({ key }, index) => index < first || held.value?.has(key))
  })
  const isOpen = useIsOpen()
  const showScrollBottom = ref(false)
  const newMsgWhileScrolled = ref(0)

  function setAway(isAway: boolean) {
    showScrollBottom.value = isAway
    if (!isAway) newMsgWhileScrolled.value = 0
  }

  function onMessagesScroll() {
    setAway(end.measure() > NEAR_END_PX)
    read.noteScroll()
  }

  /** Unless forced, it leaves alone a user who is reading older messages. */
  function scrollToBottom(force = false) {
    if (showScrollBottom.value && !force) return
    setAway(false)
    read.noteOwnScroll()
    // In a short chat nothing moves, and no scroll event tells that its end has been seen.
    read.noteScroll()
    if (force) end.holdStill(null)
    end.stick()
  }

  /** After every send, and for the button. The message need not be in the list yet. */
  function scrollToBottomByButtonLogic() {
    read.noteReading()
    scrollToBottom(true)
  }

  const noteEndInView = () => history.hasOpened && !showScrollBottom.value && read.noteScroll()
  onShow(noteEndInView)
  // No mark has reached the server since the socket was lost.
  useAppEvent('im:reconnected', noteEndInView)
  useArrivals(chatId, () => {
    if (showScrollBottom.value) newMsgWhileScrolled.value++
    else if (!held.value) scrollToBottom()
  })

  async function holdArrivals(isHeld: boolean) {
    const isAtEnd = !showScrollBottom.value
    held.value = isHeld ? new Set(history.messages.map(({ key }) => key)) : undefined
    await nextTick()
    if (isAtEnd && !isHeld) scrollToBottom(true)
  }

  const findMessageNode = (id: Id) => scroller.value?.querySelector(`#${CSS.escape(`msg-${id}`)}`)

  /** How far below the list's upper edge a message begins; null when it is not drawn. */
  function getMessageViewportTop(id: Id): number | null {
    const node = findMessageNode(id)
    if (!node || !scroller.value) return null
    return node.getBoundingClientRect().top - scroller.value.getBoundingClientRect().top
  }

  function placeMessage(id: Id, top: number) {
    const current = getMessageViewportTop(id)
    if (current === null) return
    end.moveBy(current - top)
    setAway(end.measure() > NEAR_END_PX)
  }

  // Measured only when older rows are about to be drawn: the user may have scrolled while they loaded.
  watch(
    () => drawn.blocks[0]?.messages[0],
    async (first, anchor) => {
      if (!anchor || first?.key === anchor.key || end.measure() === 0) return
      const top = getMessageViewportTop(anchor.id)
      await nextTick()
      if (top !== null) placeMessage(anchor.id, top)
    },
  )

  /** Loads older pages until the message is drawn, and gives up at the first that fails or brings nothing. */
  async function ensureMessageVisible(id: Id): Promise<boolean> {
    const isLoaded = () => history.messages.some((message) => isSameId(message.id, id))
    await history.whenLoaded()
    while (!isLoaded()) if (!isOpen() || !(await history.loadMoreMessages())) return false
    if (!findMessageNode(id)) drawn.drawAll()
    await nextTick()
    return isOpen()
  }

  return reactive({
    scroller,
    drawn,
    showScrollBottom,
    newMsgWhileScrolled,
    follow: end.follow,
    holdStill: end.holdStill,
    isHeldStill: end.isHeldStill,
    holdArrivals,
    onMessagesScroll,
    scrollToBottom,
    scrollToBottomByButtonLogic,
    scrollToSentMessageAfterSend: scrollToBottomByButtonLogic,
    getMessageViewportTop,
    ensureMessageVisible,
    scrollToMessageNode: (id: Id) => placeMessage(id, BELOW_HEADER_PX),
  })
}

export type MessageScroll = ReturnType<typeof useMessageScroll>
