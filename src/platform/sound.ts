/** False when the browser cannot speak. Whatever it was still saying is cut off. */
export function speakChinese(sentence: string): boolean {
  if (!window.speechSynthesis) return false
  try {
    const voice = speechSynthesis
      .getVoices()
      .find(({ lang, name }) => /zh|cmn|chinese/i.test(`${lang} ${name}`))
    const utterance = new SpeechSynthesisUtterance(sentence)
    Object.assign(
      utterance,
      { lang: voice?.lang || 'zh-CN', rate: 1, pitch: 1, volume: 1 },
      voice && { voice },
    )
    speechSynthesis.cancel()
    speechSynthesis.speak(utterance)
    return true
  } catch (error) {
    console.warn('[sound] could not speak', error)
    return false
  }
}

const TONE_STARTS_S = [0, 0.24, 0.48]
/** An exponential ramp can neither start nor end at 0. */
const SILENT = 1e-4

/** Browsers allow a page only a few of these. */
let audio: AudioContext | undefined

function playTone(context: AudioContext, start: number) {
  const [tone, volume] = [context.createOscillator(), context.createGain()]
  tone.type = 'sine'
  tone.frequency.value = 880
  volume.gain.setValueAtTime(SILENT, start)
  volume.gain.exponentialRampToValueAtTime(0.18, start + 0.01)
  volume.gain.exponentialRampToValueAtTime(SILENT, start + 0.18)
  tone.connect(volume).connect(context.destination)
  tone.start(start)
  tone.stop(start + 0.2)
}

/** Three short tones; false when the browser cannot make them. */
export function beep(): boolean {
  if (!window.AudioContext) return false
  audio ??= new AudioContext()
  if (audio.state === 'suspended')
    audio.resume().catch((error: unknown) => console.warn('[sound] could not resume', error))
  for (const start of TONE_STARTS_S) playTone(audio, audio.currentTime + start)
  return true
}
