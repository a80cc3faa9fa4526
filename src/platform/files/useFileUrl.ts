import { onWatcherCleanup, ref, watch } from 'vue'
import { isLocalFile, openFileUrl } from '.'

/**
 * What an element's `src` needs for a path or an address: empty while a local file is being opened,
 * and released when the path changes or the component goes.
 */
export function useFileUrl(path: () => string, onMissing?: () => void) {
  const url = ref('')

  async function follow(current: string) {
    url.value = isLocalFile(current) ? '' : current
    if (url.value === current) return
    let isStale = false
    // A file that cannot be opened is reported through `onMissing`.
    const opening = openFileUrl(current).catch(() => undefined)
    onWatcherCleanup(() => {
      isStale = true
      void opening.then((file) => file?.release())
    })
    const file = await opening
    if (isStale) return
    if (file) url.value = file.url
    else onMissing?.()
  }

  watch(path, follow, { immediate: true })
  return url
}
