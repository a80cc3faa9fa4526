import { getAttachmentExt, getAttachmentName } from '@/domain/files/jianjishuAttachments'
import { toText } from '@/domain/values'
import { showToast, withLoading } from '@/platform/feedback'
import { getTopPage } from '@/platform/pages'
import { downloadToCache, openFile } from './fileCache'
import { errorText } from './request'

interface PreviewOptions {
  emptyMessage?: string
  loadingTitle?: string
  /** Shown when the failure has no text of its own. */
  errorMessage?: string
  /** The folder of the file cache. */
  conversationId?: string
  fileName?: string
  fileType?: string
}

/** Opens an attachment in the document viewer, downloading it only the first time. Never rejects. */
export async function previewRemoteFile(address: string | null | undefined, options: PreviewOptions = {}) {
  const url = toText(address).trim()
  if (!url) return showToast(options.emptyMessage || '暂无附件', { mask: true })

  const fileName = options.fileName || getAttachmentName(url)
  const fileType = options.fileType || getAttachmentExt(fileName) || getAttachmentExt(url) || 'pdf'
  const page = getTopPage()
  try {
    const path = await withLoading(options.loadingTitle || '打开中', () =>
      downloadToCache(url, options.conversationId || 'file-preview', encodeURIComponent(url), fileName),
    )
    // A download that ends late must not open over another page.
    if (page === getTopPage()) await openFile(path, fileType, fileName)
  } catch (error) {
    showToast(errorText(error, options.errorMessage || '打开附件失败'), { mask: true })
  }
}
