// The web view's own recorder serves on a phone too; opening the microphone raises the system's question.

/** AAC plays on every phone. The others are for web views that cannot write it. */
const FORMATS = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4', 'audio/webm', 'audio/ogg']
const LEVEL_EVERY_MS = 60
/** A quiet room and a raised voice, in decibels below full scale. */
const [QUIET_DB, LOUD_DB] = [-55, -12]

export interface Recording {
  /** Both switch the microphone off. */
  stop(): Promise<{ sound: Blob; durationMs: number }>
  cancel(): void
}

export interface Microphone {
  /** `onLevel` hears the input level: about 0 in silence and 1 for a raised voice. */
  record(bitRate: number, onLevel: (level: number) => void): Recording
  close(): void
}

/** False on a page served over plain HTTP, too. */
export const canRecord = () => 'MediaRecorder' in window && navigator.mediaDevices !== undefined

/** Gives the function that stops it. */
function meter(stream: MediaStream, onLevel: (level: number) => void) {
  const context = new AudioContext()
  const analyser = context.createAnalyser()
  const samples = new Float32Array(analyser.fftSize)
  context.createMediaStreamSource(stream).connect(analyser)
  const timer = setInterval(() => {
    analyser.getFloatTimeDomainData(samples)
    const power = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length
    onLevel((10 * Math.log10(power) - QUIET_DB) / (LOUD_DB - QUIET_DB))
  }, LEVEL_EVERY_MS)
  return () => {
    clearInterval(timer)
    void context.close()
  }
}

/** Nothing when the user or the system refuses it. */
export async function openMicrophone(sampleRate?: number): Promise<Microphone | undefined> {
  let stream: MediaStream
  try {
    stream = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1, sampleRate } })
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError') return undefined
    throw error
  }
  const close = () => stream.getTracks().forEach((track) => track.stop())

  function record(audioBitsPerSecond: number, onLevel: (level: number) => void): Recording {
    const mimeType = FORMATS.find((format) => MediaRecorder.isTypeSupported(format))
    const recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond })
    const pieces: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data }) => pieces.push(data))
    // It also stops by itself, when a phone call takes the microphone.
    const stopped = new Promise<number>((resolve) =>
      recorder.addEventListener('stop', () => resolve(performance.now())),
    )
    recorder.start()
    const startedAt = performance.now()
    const stopMeter = meter(stream, onLevel)

    function end() {
      if (recorder.state !== 'inactive') recorder.stop()
      stopMeter()
      close()
    }

    async function stop() {
      end()
      const durationMs = (await stopped) - startedAt
      return { sound: new Blob(pieces, { type: mimeType }), durationMs }
    }

    return { stop, cancel: end }
  }

  return { record, close }
}
