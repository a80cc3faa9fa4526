import { inject, watch } from 'vue'
import { saveFormKey } from '@/composables/form/saveFormContext'
import { useLatest } from '@/composables/useLatest'
import { useUserStore } from '@/store'
import { recoverLostPhotos, takeLostPhotos, type PhotoPlace } from '@/utils/upload/lostPhotos'

type FoundPhoto = ReturnType<typeof takeLostPhotos>[number]

/**
 * Android may close the app behind the camera. The photo is found at the next launch, and added here once its form
 * has taken up its draft. Gives the place to name when the camera opens; none for a form that keeps no draft.
 */
export function useLostPhotos(field: string | undefined, add: (photos: FoundPhoto[]) => unknown) {
  const draft = inject(saveFormKey, null)?.draft
  const user = useUserStore()
  const latest = useLatest()

  async function takeUp(draftKey: string | undefined) {
    if (!draftKey || !field) return
    const isCurrent = latest.take()
    await recoverLostPhotos()
    if (isCurrent()) add(takeLostPhotos(draftKey, field))
  }
  watch(() => draft?.resumedKey.value, takeUp, { immediate: true })

  return (): PhotoPlace | undefined => {
    const draftKey = draft?.key()
    return draftKey && field ? { draftKey, field, nickname: user.nick } : undefined
  }
}
