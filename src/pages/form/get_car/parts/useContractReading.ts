import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { storage } from '@/platform/storage'

const READING_SECONDS = 10
const FLAG = 'findOrder'

/** Whether the contract has been explained to this order's customer. The countdown advises; it never blocks. */
export function useContractReading({ orderId, isSubmitted }: { orderId: string; isSubmitted: Ref<boolean> }) {
  const flagKey = FLAG + orderId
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

  // Each launch reads every key on the phone. Earlier versions wrote a 1, and left it there for good.
  const isDone = (key: string) => key === flagKey || (key.startsWith(FLAG) && storage.get(key) === 1)
  watch(isSubmitted, () => storage.keys().filter(isDone).forEach(storage.remove))

  function closeAsExplained() {
    isExplained.value = true
    isContractOpen.value = false
  }

  function finishReading() {
    closeAsExplained()
    storage.set(flagKey, true)
  }

  return { isContractOpen, isExplained, secondsLeft, closeAsExplained, finishReading }
}
