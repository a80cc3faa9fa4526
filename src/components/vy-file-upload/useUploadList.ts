import { onUnmounted, ref, watch } from 'vue'
import { mergeWithParent, parentEntriesOf, type UploadItem } from '@/domain/upload/items'
import { isUnsent } from '@/utils/upload/unsentFiles'
import { discardPhotoFile } from '@/utils/watermark/stamp'

/** The tiles: in step with the form's field, and owning the local files that they show. */
export function useUploadList(fileList: () => unknown) {
  const items = ref<UploadItem[]>([])

  watch(
    () => parentEntriesOf(fileList()),
    (entries) => (items.value = mergeWithParent(items.value, entries)),
    { immediate: true },
  )

  // A local path that the form handed in is not ours to remove.
  const ownFiles = () => items.value.filter((item) => item.fileName).map((item) => item.previewUrl)
  watch(ownFiles, (paths, before) => before.filter((path) => !paths.includes(path)).forEach(discardPhotoFile))

  onUnmounted(() => {
    // Those that wait for the form's next opening stay.
    const done = ownFiles().filter((path) => !isUnsent(path))
    done.forEach(discardPhotoFile)
    items.value = []
  })

  return items
}
