import { t, tr } from '@/locales'
import { shareDocument } from '@/platform/documents'
import { showModal, showToast } from '@/platform/feedback'
import { DOCUMENTS, writeFile } from '@/platform/files'

/**
 * Keeps a PDF among the app's documents and offers it for sharing.
 * Tells the user the outcome, and resolves whether the file was written.
 */
export async function savePdfAsFile(pdf: Blob, fileName: string) {
  const path = DOCUMENTS + fileName
  try {
    await writeFile(path, pdf)
  } catch (error) {
    console.error('文件写入失败:', error)
    showToast(tr('PDF生成失败'))
    return false
  }
  try {
    await shareDocument(path)
    showToast(tr('PDF生成成功'), { icon: 'success' })
  } catch (error) {
    console.error('分享失败:', error)
    const content = tr('PDF已生成，但分享失败。文件已保存到临时目录。')
    void showModal({ title: t('common.notice'), content, showCancel: false })
  }
  return true
}
