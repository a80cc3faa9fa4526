import { getVoiceFileExtension } from '@/domain/im/chat/voice'
import { contentTypeOf } from '@/domain/upload/fileFacts'
import { clamp } from '@/domain/values'
import { writeTempFile } from '@/platform/files'
import { canRecord, openMicrophone, type Recording } from '@/platform/recorder'
import { platformName } from '@/platform/runtime'

const MESSAGES = {
  plugin_unavailable: 'Native recorder plugin unavailable',
  record_permission_denied: 'Microphone permission denied',
  record_permission_request_failed: `${platformName === 'ios' ? 'iOS' : 'Android'} microphone permission request failed`,
  record_start_failed: 'Native recorder start failed',
  record_stop_failed: 'Native recorder stop failed',
  record_result_missing: 'Native recorder result missing',
}

export class RecorderError extends Error {
  constructor(
    readonly code: keyof typeof MESSAGES,
    readonly detail?: unknown,
  ) {
    super(MESSAGES[code])
  }
}

const failWith = (code: RecorderError['code']) => (detail: unknown) => {
  throw new RecorderError(code, detail)
}

interface RecordOptions {
  sampleRate?: number
  bitRate?: number
  /** From 0 to 1. */
  onLevel?: (level: number) => void
}

interface RecordingResult {
  tempFilePath: string
  /** Milliseconds. */
  duration: number
  elapsedSeconds: number
  mimeType: string
}

const requestMicrophone = (sampleRate?: number) =>
  openMicrophone(sampleRate).catch(failWith('record_permission_request_failed'))

/** Asks without recording; a start asks by itself. @public */
export async function ensureNativeVoiceRecordPermission(): Promise<boolean> {
  if (!canRecord()) return true
  const microphone = await requestMicrophone()
  microphone?.close()
  return microphone !== undefined
}

/** One recording at a time. `start` and `stop` reject with a `RecorderError`. */
export function createImVoiceRecorder() {
  let recording: Recording | undefined
  let latestStart = 0
  let isDestroyed = false

  /** Discards the recording, and calls off a start that is still waiting for the microphone. */
  function cancel() {
    latestStart++
    recording?.cancel()
    recording = undefined
  }

  async function start({ sampleRate, bitRate, onLevel }: RecordOptions = {}): Promise<true> {
    if (!canRecord()) throw new RecorderError('plugin_unavailable')
    cancel()
    const thisStart = latestStart
    const microphone = await requestMicrophone(sampleRate || 16_000)
    if (!microphone) throw new RecorderError('record_permission_denied')
    try {
      if (isDestroyed || thisStart !== latestStart) throw new Error('No longer wanted')
      recording = microphone.record(bitRate || 48_000, (level) => onLevel?.(clamp(level || 0, 0, 1)))
      return true
    } catch (error) {
      microphone.close()
      throw new RecorderError('record_start_failed', error)
    }
  }

  async function stop(): Promise<RecordingResult | null> {
    if (!canRecord()) return null
    if (!recording) throw new RecorderError('record_stop_failed')
    const stopping = recording.stop()
    recording = undefined
    const { sound, durationMs } = await stopping.catch(failWith('record_stop_failed'))
    if (sound.size === 0) throw new RecorderError('record_result_missing')
    const fileName = `voice.${getVoiceFileExtension(sound.type)}`
    return {
      tempFilePath: await writeTempFile(sound, fileName).catch(failWith('record_stop_failed')),
      duration: durationMs,
      elapsedSeconds: Math.max(1, Math.ceil(durationMs / 1000)),
      mimeType: contentTypeOf(fileName),
    }
  }

  function destroy() {
    isDestroyed = true
    cancel()
  }

  return { isSupported: canRecord, start, stop, cancel, destroy }
}
