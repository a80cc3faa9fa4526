import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { pushRecordWaveLevel, restingWave } from '@/domain/im/chat/recordWave'
import { MAX_RECORD_SECONDS } from '@/domain/im/chat/voice'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { createImVoiceRecorder, RecorderError } from '@/utils/imVoiceRecorder'

/** One press of the hold-to-talk button. What is still being recorded when the button goes is discarded. */
export function useVoiceRecording(onRecorded: (path: string, seconds: number) => Promise<unknown>) {
  const recorder = createImVoiceRecorder()
  const starts = useLatest()
  /** "released" is a finger that was lifted before the recorder ran. */
  const phase = ref<'idle' | 'starting' | 'released' | 'recording'>('idle')
  const isRecording = computed(() => phase.value === 'recording')
  /** Releasing now discards. */
  const isRecordCancel = ref(false)
  const wave = shallowRef(restingWave)
  let recordSeconds = 0
  let recordTimer: ReturnType<typeof setInterval> | undefined

  const onLevel = (level: number) => (wave.value = pushRecordWaveLevel(wave.value, level, Date.now()))

  function countSecond() {
    if (++recordSeconds >= MAX_RECORD_SECONDS) void finishAppVoiceRecording()
  }

  function onStarted() {
    const isFingerUp = phase.value === 'released'
    phase.value = 'recording'
    recordTimer = setInterval(countSecond, 1000)
    if (isFingerUp) void finishAppVoiceRecording()
  }

  async function startAppVoiceRecording() {
    if (isRecording.value) return
    const isCurrent = starts.take()
    phase.value = 'starting'
    isRecordCancel.value = false
    recordSeconds = 0
    wave.value = restingWave
    const started = await attempt(recorder.start({ sampleRate: 16_000, bitRate: 48_000, onLevel }))
    if (!isCurrent()) return
    if (started.ok) return onStarted()
    phase.value = 'idle'
    const reason = started.error instanceof RecorderError && started.error.code
    showToast(reason === 'record_permission_denied' ? tr('请开启麦克风权限') : tr('录音失败'))
  }

  async function finishAppVoiceRecording() {
    if (phase.value === 'starting') phase.value = 'released'
    if (!isRecording.value) return
    phase.value = 'idle'
    clearInterval(recordTimer)

    if (isRecordCancel.value || recordSeconds < 1) {
      recorder.cancel()
      if (!isRecordCancel.value) showToast(tr('录音时间太短'))
      return
    }
    const result = (await attempt(recorder.stop())).value
    if (!result) return showToast(tr('录音失败'))
    await onRecorded(result.tempFilePath, Math.min(result.elapsedSeconds, MAX_RECORD_SECONDS))
  }

  onScopeDispose(() => {
    clearInterval(recordTimer)
    phase.value = 'idle'
    recorder.destroy()
  })

  return { isRecording, isRecordCancel, wave, startAppVoiceRecording, finishAppVoiceRecording }
}
