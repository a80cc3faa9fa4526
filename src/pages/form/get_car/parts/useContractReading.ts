import { onScopeDispose, ref, watch } from 'vue'
import { storage } from '@/platform/storage'

const READING_SECONDS = 10

/** Whether the contract has been explained to this order's customer. The countdown advises; it never blocks. */
export function useContractReading(orderId: string) {
  const flagKey = `findOrder${orderId}`
  const isContractOpen = ref(false)
  const isExplained = ref(!!storage.get(flagKey))
  const secondsLeft = ref(READING_SECONDS)
  let timer: ReturnType<typeof setInterval> | undefined

  function startCountdown() {
    clearInterval(timer)
    secondsLeft.value = READING_SECONDS
    timer = setInterval(() => {
      secondsLeft.value--
      if (secondsLeft.value === 0) clearInterval(timer)
    }, 1000)
  }

  watch(isContractOpen, (isOpen) => {
    if (isOpen && !isExplained.value) startCountdown()
  })
  onScopeDispose(() => clearInterval(timer))

  function closeAsExplained() {
    isExplained.value = true
    isContractOpen.value = false
  }

  function finishReading() {
    closeAsExplained()
    storage.set(flagKey, 1)
  }

  return { isContractOpen, isExplained, secondsLeft, closeAsExplained, finishReading }
}
