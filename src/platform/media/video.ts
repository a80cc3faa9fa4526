import { exportCanvas, withCanvas } from '../canvas'
import { openFileUrl, writeTempFile } from '../files'
import type { VideoFacts } from './types'

const LONGEST_WAIT_MS = 10_000
/** The very first frame is often black. */
const POSTER_AT_S = 0.1
const POSTER_QUALITY = 0.85

const nextEvent = (video: HTMLVideoElement, name: string, deadline: AbortSignal) =>
  new Promise((resolve, reject) => {
    video.addEventListener(name, resolve)
    video.addEventListener('error', () => reject(new Error('The video cannot be decoded')))
    deadline.addEventListener('abort', () => reject(new Error('The video took too long to open')))
  })

async function captureFrame(video: HTMLVideoElement, deadline: AbortSignal): Promise<string> {
  // Only a seek makes a player that preloads no more than metadata decode a frame.
  video.currentTime = video.duration > 2 * POSTER_AT_S ? POSTER_AT_S : 0
  await nextEvent(video, 'seeked', deadline)
  const frame = await withCanvas({ width: video.videoWidth, height: video.videoHeight }, (context) => {
    context.drawImage(video, 0, 0)
    return exportCanvas(context.canvas, 'jpg', POSTER_QUALITY)
  })
  return frame ? writeTempFile(frame, 'poster.jpg') : ''
}

/** Opens a local video in the web view. Never rejects: what cannot be read stays 0 or empty. */
export async function inspectVideo(path: string): Promise<VideoFacts> {
  const facts = { duration: 0, width: 0, height: 0, thumbFilePath: '' }
  const video = document.createElement('video')
  const deadline = AbortSignal.timeout(LONGEST_WAIT_MS)
  let file
  try {
    file = await openFileUrl(path)
    Object.assign(video, { muted: true, playsInline: true, preload: 'metadata', src: file.url })
    await nextEvent(video, 'loadedmetadata', deadline)
    // A video recorded as a stream does not know its length.
    facts.duration = Number.isFinite(video.duration) ? video.duration : 0
    facts.width = video.videoWidth
    facts.height = video.videoHeight
    if (facts.width && facts.height) facts.thumbFilePath = await captureFrame(video, deadline)
  } catch (error) {
    console.warn('[media] could not read the video', error)
  }
  video.removeAttribute('src')
  video.load()
  file?.release()
  return facts
}
