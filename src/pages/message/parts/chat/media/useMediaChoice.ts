import { getBatchSummary, isVideoFile } from '@/domain/im/chat/media'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { chooseMedia, isCancelled, type ChosenMedia, type MediaSource } from '@/platform/media'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import type { useMediaSending } from './useMediaSending'

const MOST_FROM_ALBUM = 9

const isChosenVideoMedia = ({ video, name, type, path }: ChosenMedia) =>
  video !== undefined || isVideoFile(name, type) || isVideoFile(path)

/** The album and the camera of the "more" panel. */
export function useMediaChoice(chat: Chat, sending: ReturnType<typeof useMediaSending>) {
  const { uploadAndSendImage, uploadAndSendVideo } = sending
  const isSameUser = noteSession()

  /** One after the other, so that they arrive in the order they were chosen. */
  async function sendAppMediaBatch(items: ChosenMedia[]) {
    const results = { sent: 0, waiting: 0, failed: 0 }
    for (const item of items) {
      const uploadAndSend = isChosenVideoMedia(item) ? uploadAndSendVideo : uploadAndSendImage
      if (!isSameUser()) releaseTempFile(item.path)
      else results[await uploadAndSend(item, { suppressFailureToast: true })]++
    }
    const { waiting, failed } = results
    // Of what waits the user has just been told, which no success may hide.
    if (!isSameUser() || (failed === 0 && waiting > 0)) return
    showToast(getBatchSummary(results), failed === 0 ? { icon: 'success' } : {})
  }

  async function chooseAppMediaBySource(source: MediaSource, count: number) {
    if (!guard('message.media')) return
    chat.composer.panel = null
    const chosen = await attempt(chooseMedia(source, count))
    if (chosen.value?.length) await sendAppMediaBatch(chosen.value)
    else if (!chosen.ok && !isCancelled(chosen.error)) showToast(tr('选择媒体失败'))
  }

  return {
    chooseMediaFromAlbum: () => chooseAppMediaBySource('album', MOST_FROM_ALBUM),
    captureMedia: () => chooseAppMediaBySource('camera', 1),
  }
}
