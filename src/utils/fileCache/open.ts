import { contentTypeOf } from '@/domain/upload/fileFacts'
import { tr } from '@/locales'
import { openDocumentAs, viewDocument } from '@/platform/documents'
import { showToast } from '@/platform/feedback'
import { saveFile } from '@/platform/files'

/** Resolves whether the viewer showed the file; the system tells nothing of another app's success. */
async function show(path: string, fileName: string, fileType = fileName): Promise<boolean> {
  try {
    await viewDocument(path, fileName)
    return true
  } catch {
    await openDocumentAs(path, contentTypeOf(fileType))
    return false
  }
}

/** Reports its own failures. */
export async function openFile(path: string, fileType = '', fileName = '') {
  if (!path) return showToast(tr('文件路径无效'))
  try {
    await show(path, fileName, fileType)
  } catch (error) {
    console.error('[FileCache] openFile failed:', error)
    showToast(tr('无法打开此文件'))
  }
}

const LASTING_PATH = /^(file:\/\/|_doc\/|\/storage\/|\/var\/)/i

/** Opens a file in the viewer, whose menu lets the user save it where they like. @public */
export async function saveToPublicDir(
  path: string,
  fileName: string,
  onOk?: (openedPath: string) => void,
  onFail?: (error: unknown) => void,
) {
  const report = (label: string) => (error: unknown) => {
    console.error(label, error)
    onFail?.(error)
  }
  const kept = LASTING_PATH.test(path)
    ? path
    : await saveFile(path).catch(report('[FileCache] saveFile failed:'))
  if (!kept) return
  const isViewed = await show(kept, fileName).catch(report('[FileCache] saveToPublicDir open failed:'))
  if (isViewed) onOk?.(kept)
}
