/*
 * Resolves a message's video to a playable source under a loading mask, then hands it to one of
 * two players. On iOS the native preview is tried first; where it is unsupported or does not open,
 * and on other platforms, the video goes into `currentVideoPreview`, the state of the in-page
 * player. Each request takes a ticket from `opening`, so only the latest one may start playback.
 */
import { reactive, shallowRef, watch } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { getMessageVideoPoster, getShownAddress } from '@/domain/im/addresses'
import type { ImMessage } from '@/domain/im/message'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { onHide, onUnload } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import * as nativePreview from '@/utils/imVideoPreview'
import type { Conversation } from '../useConversation'
import type { History } from '../useHistory'
import { resolvePlaybackSource } from './messageFiles'

export interface VideoPreviewState {
  /** Of its message. */
  key: string
  url: string
  poster: string
}

const isIos = platformName === 'ios'

/** Plays a video full screen, from its copy in the file cache. */
export function useVideoPreview(conversation: Conversation, history: History, beforePlaying: () => void) {
  const currentVideoPreview = shallowRef<VideoPreviewState>()
  const opening = useLatest()

  // False sends the caller to the in-page player. That covers a native preview that refused to
  // open, so its toast is followed by the fallback.
  async function playNatively({ url, poster }: VideoPreviewState) {
    if (!isIos || !(await nativePreview.isSupported())) return false
    const isOpen = await nativePreview.openVideoPreview({ url, poster, title: conversation.chatName })
    if (!isOpen) showToast(tr('原生预览未打开'))
    return isOpen
  }

  async function previewVideo(message: ImMessage) {
    if (!getShownAddress(message)) return showToast(tr('视频地址为空'))
    // Taken before the wait, so that a later request or a hidden page makes this one stale and its
    // result is dropped before `beforePlaying` runs.
    const isCurrent = opening.take()
    const url = await withLoading(tr('加载中...'), () => resolvePlaybackSource(conversation.chatId, message))
    if (!isCurrent()) return
    beforePlaying()
    const video = { key: message.key, url, poster: getMessageVideoPoster(message) }
    if (!(await playNatively(video))) currentVideoPreview.value = video
  }

  const closeVideoPreview = () => (currentVideoPreview.value = undefined)

  // With no preview open the key is undefined, for which `isRecalled` answers false.
  watch(
    () => history.isRecalled(currentVideoPreview.value?.key),
    (isRecalled) => isRecalled && closeVideoPreview(),
  )
  // A download that ends out of sight must not start to play.
  onHide(opening.cancel)
  onUnload(() => isIos && nativePreview.closeVideoPreview())

  return reactive({ currentVideoPreview, previewVideo, closeVideoPreview })
}
