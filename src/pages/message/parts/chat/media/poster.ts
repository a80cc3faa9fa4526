import { uploadImage } from '@/api/im'
import { buildVideoPosterFileName } from '@/domain/im/chat/media'
import { inspectVideo } from '@/platform/media/video'
import { platformName } from '@/platform/runtime'
import { captureVideoPoster } from '@/utils/imVideoPreview'

async function capturePoster(videoPath: string) {
  if (platformName === 'android') return ''
  return (await captureVideoPoster(videoPath)) || (await inspectVideo(videoPath)).thumbFilePath
}

/** A video's poster (the chooser's thumbnail, else a captured frame) and its uploaded address. Either may be empty. */
export async function resolveVideoPosterMeta(videoPath: string, videoName: string, thumbFilePath = '') {
  const poster = { path: thumbFilePath, url: '' }
  try {
    poster.path ||= await capturePoster(videoPath)
    if (!poster.path) return poster
    const fileName = buildVideoPosterFileName(videoName, Date.now())
    poster.url = (await uploadImage(poster.path, { fileName, contentType: 'image/jpeg' })).url
  } catch (error) {
    console.warn('[Chat] 视频封面生成失败:', error)
  }
  return poster
}
