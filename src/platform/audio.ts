import { openFileUrl } from './files'

/**
 * Plays a local file or a web address, until its end or until `signal` stops it; rejects when it cannot be played.
 * An audio element, unlike Web Audio, sounds on an iPhone that is set to silent.
 */
export async function playAudio(path: string, signal: AbortSignal): Promise<void> {
  const file = await openFileUrl(path)
  const audio = new Audio()
  try {
    if (signal.aborted) return
    await new Promise((resolve, reject) => {
      signal.addEventListener('abort', resolve)
      audio.addEventListener('ended', resolve)
      audio.addEventListener('error', () => reject(new Error(audio.error?.message)))
      audio.src = file.url
      audio.play().catch(reject)
    })
  } finally {
    audio.removeAttribute('src')
    audio.load()
    file.release()
  }
}
