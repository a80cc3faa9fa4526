import { computed, reactive, ref, watch } from 'vue'
import type { ImMessage } from '@/domain/im/message'
import { afterPaint } from '../afterPaint'

/** About one screen. */
const BLOCK_SIZE = 12

export interface Block {
  /** The last block of the list as it was first drawn is 0; older ones are negative, later ones positive. */
  number: number
  messages: ImMessage[]
}

/**
 * Cuts the messages into blocks that keep their members as the list grows at either end. The last block is
 * drawn at once and one older block with each frame, so no page of a hundred rows holds up the screen.
 */
export function useDrawnBlocks(messages: () => readonly ImMessage[]) {
  let originKey: string | undefined
  const oldestDrawn = ref(0)

  const allBlocks = computed(() => {
    const list = messages()
    let origin = list.findIndex(({ key }) => key === originKey)
    if (origin < 0) origin = Math.max(list.length - BLOCK_SIZE, 0)
    originKey = list[origin]?.key

    const blocks: Block[] = []
    list.forEach((message, index) => {
      const number = Math.floor((index - origin) / BLOCK_SIZE)
      const last = blocks.at(-1)
      if (last?.number === number) last.messages.push(message)
      else blocks.push({ number, messages: [message] })
    })
    return blocks
  })

  const oldest = computed(() => allBlocks.value[0]?.number ?? 0)

  watch(
    [oldest, oldestDrawn],
    (_, __, onCleanup) => {
      if (oldestDrawn.value > oldest.value) onCleanup(afterPaint(() => oldestDrawn.value--))
    },
    { immediate: true },
  )

  return reactive({
    blocks: computed(() => allBlocks.value.filter(({ number }) => number >= oldestDrawn.value)),
    isDrawing: computed(() => oldestDrawn.value > oldest.value),
    drawAll: () => void (oldestDrawn.value = oldest.value),
  })
}
