import { computed, effectScope, ref, shallowRef, watch } from 'vue'
import { useCachedImage } from '@/composables/useCachedImage'

function openSource(address: string) {
  const hasFailed = ref(false)
  const { src, dropCopy } = useCachedImage(() => address, { category: () => 'avatar', onMissing: onError })

  function onError() {
    if (!dropCopy()) hasFailed.value = true
  }

  return {
    src: computed(() => (hasFailed.value ? '' : src.value)),
    /** Every avatar that shows a broken picture reports it; the first report counts. */
    reportError(shown: string | null) {
      if (shown === src.value) onError()
    },
  }
}

type Source = ReturnType<typeof openSource>

const inUse = new Map<string, { source?: Source; users: number; close: () => void }>()

function borrow(address: string) {
  let entry = inUse.get(address)
  if (!entry) {
    const scope = effectScope(true)
    entry = { source: scope.run(() => openSource(address)), users: 0, close: () => scope.stop() }
    inUse.set(address, entry)
  }
  entry.users++
  return entry
}

/** The cached picture at an address. A chat shows one face hundreds of times, and opens its file once. */
export function useAvatarSource(address: () => string) {
  const source = shallowRef<Source>()
  watch(
    address,
    (current, _, onCleanup) => {
      const entry = current ? borrow(current) : undefined
      source.value = entry?.source
      onCleanup(() => {
        if (!entry || --entry.users > 0) return
        entry.close()
        inUse.delete(current)
      })
    },
    { immediate: true },
  )
  return source
}
