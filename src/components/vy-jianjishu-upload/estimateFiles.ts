/*
 * Takes photos or one document from the user, checks and uploads them, and gives the new
 * addresses; the estimate is read here, not changed. A picker's files go to store, which has
 * checkFiles sort them, uploadInTurn send the accepted ones, and then releases the temporary
 * copies. A failed pick or upload ends in a toast and an empty list, so a caller can add the
 * result without telling the cases apart.
 */
import { isAsNamed } from '@/domain/files/content'
import { extensionOf } from '@/domain/files/fileTypes'
import {
  getAttachmentMode,
  getAttachmentName,
  isPdfName,
  MAX_JIANJISHU_IMAGE_COUNT,
  validateSelectedFile,
} from '@/domain/files/jianjishuAttachments'
import { spaced, t, tr } from '@/locales'
import { showActionSheet, showToast, withLoading } from '@/platform/feedback'
import { baseName, releaseTempFile } from '@/platform/files'
import { chooseImages, isCancelled, type ChosenFile, type MediaSource } from '@/platform/media'
import { createLocalId } from '@/utils/common'
import { pickFile } from '@/utils/filePicker'
import { findDamage } from '@/utils/findDamage'
import { previewRemoteFile } from '@/utils/remoteFilePreview'
import { errorText } from '@/utils/request'
import { uploadLocalFile } from '@/utils/upload'

const FOLDER = 'images/accident/jianjishu'

/** What the estimate holds already, and how many photos it may hold. */
interface Estimate {
  entries: string[]
  maxImageCount: number
}

interface EstimateFile extends ChosenFile {
  type: 'image' | 'pdf'
}

/** Says why, and gives the empty list of files that its caller ends with. */
function refuse(text: string): [] {
  showToast(text, { mask: true })
  return []
}

const refuseMore = ({ maxImageCount }: Estimate) =>
  refuse(spaced(tr('图片最多上传'), maxImageCount, tr('张')))

/**
 * Makes the rejection handler for both pickers. Cancelling is the user's own choice and gives an
 * empty list without a word; other errors are logged under the picker's name and told with the
 * given text.
 */
const nothingChosen = (picker: string, text: string) => (error: unknown) => {
  if (isCancelled(error)) return []
  console.warn(`[JianJiShuUpload] ${picker} failed:`, error)
  return refuse(text)
}

async function pickImages(source: MediaSource, estimate: Estimate): Promise<EstimateFile[]> {
  // With 7 entries and room for 9, this leaves 2 for the picker to offer. Zero or less is refused
  // before a picker opens.
  const freePlaces = estimate.maxImageCount - estimate.entries.length
  if (freePlaces <= 0) return refuseMore(estimate)
  const count = Math.min(freePlaces, MAX_JIANJISHU_IMAGE_COUNT)
  const files = await chooseImages(source, count, { isCompressed: true }).catch(
    nothingChosen('chooseImages', tr('选择图片失败')),
  )
  return files.map((file, index) => ({
    ...file,
    name: file.name || `jianjishu_${Date.now()}_${index}.${extensionOf(baseName(file.path)) || 'jpg'}`,
    type: 'image',
  }))
}

async function pickDocument(estimate: Estimate): Promise<EstimateFile[]> {
  if (estimate.entries.length >= estimate.maxImageCount) return refuseMore(estimate)
  return pickFile().then(
    ({ filePath: path, fileName: name, fileSize: size }) => [
      { path, name, size, type: isPdfName(name) ? 'pdf' : 'image' },
    ],
    nothingChosen('chooseFiles', tr('选择文件失败')),
  )
}

/** Parts the files that the estimate may take from the others, of which it gives the last refusal. */
async function checkFiles(files: EstimateFile[], { entries, maxImageCount }: Estimate) {
  const accepted: EstimateFile[] = []
  let refusal = ''
  for (const file of files) {
    // Files accepted earlier in this batch count as well: with 8 entries and two good files, the
    // first is checked against 8 names and the second against 9.
    const currentList = [...entries, ...accepted.map(({ name }) => name)]
    const { path, name: fileName, size: fileSize, type } = file
    const isWhole = (start: string) => isAsNamed(extensionOf(fileName), start)
    // The file's content is looked into only when its name, size and the room left give no reason
    // to refuse it.
    const reason =
      validateSelectedFile({ fileName, fileSize, type, currentList, maxImageCount }) ||
      (await findDamage(path, isWhole))
    if (reason) refusal = reason
    else accepted.push(file)
  }
  return { accepted, refusal }
}

async function uploadInTurn(files: EstimateFile[]) {
  const addresses: string[] = []
  // One after another, so the addresses keep the order of the files, and the first failure leaves
  // the rest unsent.
  for (const { path, name } of files) {
    const fileName = name.trim() || `${createLocalId('jianjishu_')}.jpg`
    const { url } = await uploadLocalFile({ filePath: path, fileName, dir: FOLDER })
    // A reply without an address counts as a failure, or the estimate would gain an empty entry.
    if (!url) throw new Error(tr('上传失败'))
    addresses.push(url)
  }
  return addresses
}

/** Gives the addresses of the files that may be added: all of them or, when an upload fails, none. */
async function store(files: EstimateFile[], estimate: Estimate): Promise<string[]> {
  const { accepted, refusal } = await checkFiles(files, estimate)
  try {
    const addresses =
      accepted.length > 0 ? await withLoading(t('tip_message.upload'), () => uploadInTurn(accepted)) : []
    // Told only after the upload, when the accepted files show which ones are missing.
    if (refusal) refuse(refusal)
    return addresses
  } catch (error) {
    // Addresses already gained in this batch are dropped with the error, and its text is told in
    // place of any refusal.
    return refuse(errorText(error, tr('上传失败')))
  } finally {
    // Goes through the refused files too, not just the accepted ones, and runs whether the upload
    // succeeded or failed.
    for (const { path } of files) releaseTempFile(path)
  }
}

export async function addFromCamera(estimate: Estimate) {
  // Asked before the camera opens, so that nobody takes a photo that a PDF already in the estimate
  // would rule out.
  if (getAttachmentMode(estimate.entries) === 'pdf') return refuse(tr('已上传PDF，请删除后再上传图片'))
  return store(await pickImages('camera', estimate), estimate)
}

export async function addFromAlbumOrFile(estimate: Estimate) {
  if (getAttachmentMode(estimate.entries) === 'pdf') return refuse(tr('已上传PDF，请删除后再上传附件'))
  const choice = await showActionSheet([t('common.album'), tr('从文件选择')])
  // Null means that the sheet was closed without a choice.
  if (choice === null) return []
  return store(await (choice === 0 ? pickImages('album', estimate) : pickDocument(estimate)), estimate)
}

export const previewEstimatePdf = (address: string) =>
  previewRemoteFile(address, {
    errorMessage: tr('打开PDF失败'),
    conversationId: 'accident-jianjishu',
    fileName: getAttachmentName(address),
    fileType: 'pdf',
  })
