import { onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import type { ImMessage } from '@/domain/im/message'
import { findNextUnplayedVoice, withPlayedId } from '@/domain/im/chat/voice'
import { toArray, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { playAudio } from '@/platform/audio'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { attempt } from '@/utils/attempt'
import { pause } from '@/utils/pause'
import { resolvePlaybackSource } from '../media/messageFiles'
import type { Conversation } from '../useConversation'
import type { History } from '../useHistory'

const PLAYED_KEY = 'playedVoiceIds'
const BETWEEN_VOICES_MS = 300

const readPlayedIds = () => toArray<Id>(storage.get(PLAYED_KEY))

/** One voice at a time; when it ends, the next unplayed one follows. */
export function useVoicePlayback({ chatId }: Conversation, history: History) {
  const playedIds = shallowRef(readPlayedIds())
  /** By `key`, which an own voice keeps when it is acknowledged in mid-play. */
  const playingMsgKey = ref<string>()
  let loadingMsgKey: string | undefined
  let playback: AbortController | undefined

  const isVoicePlayed = (id: Id) => playedIds.value.includes(id)

  function markVoicePlayed(id: Id) {
    playedIds.value = withPlayedId(readPlayedIds(), id)
    storage.set(PLAYED_KEY, playedIds.value)
  }

  /** Also calls off a voice that is still being fetched, and the next one in a row. */
  function stopVoicePlayback() {
    playback?.abort()
    playingMsgKey.value = loadingMsgKey = undefined
  }

  async function playVoice(message: ImMessage): Promise<void> {
    if (!(message.url || message.localPath) || loadingMsgKey === message.key) return
    markVoicePlayed(message.id)
    const wasPlaying = playingMsgKey.value === message.key
    stopVoicePlayback()
    if (wasPlaying) return

    const { signal } = (playback = new AbortController())
    loadingMsgKey = message.key
    const source = await resolvePlaybackSource(chatId, message)
    if (signal.aborted) return
    loadingMsgKey = undefined

    playingMsgKey.value = message.key
    const hasEnded = source !== '' && (await attempt(playAudio(source, signal))).ok
    if (signal.aborted) return
    playingMsgKey.value = undefined
    if (!hasEnded) return showToast(tr('播放失败'))

    await pause(BETWEEN_VOICES_MS)
    const next = findNextUnplayedVoice(history.messages, message, isVoicePlayed)
    if (next && !signal.aborted) await playVoice(next)
  }

  watch(
    () => history.isRecalled(playingMsgKey.value),
    (isRecalled) => isRecalled && stopVoicePlayback(),
  )
  // Another chat page may have played some meanwhile.
  onShow(() => (playedIds.value = readPlayedIds()))
  onScopeDispose(stopVoicePlayback)

  return reactive({ playingMsgKey, isVoicePlayed, playVoice, stopVoicePlayback })
}
