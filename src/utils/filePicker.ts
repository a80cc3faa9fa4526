/*
 * Lets the user choose one document and turns the chooser's answer into a uniform record or a
 * `PickError`. `chooseFile` builds on `pickFile`, adds a check of the extension and reshapes the
 * result into lists. A file refused after it was chosen is released first, since the caller never
 * learns its path.
 */
import { extensionOf, isPhotoOrVideo } from '@/domain/files/fileTypes'
import { BINARY_TYPE, contentTypeOf } from '@/domain/upload/fileFacts'
import { toNumber } from '@/domain/values'
import { chooseDocument } from '@/platform/documents'
import { releaseTempFile } from '@/platform/files'
import { errorText } from './request'

/**
 * `fileName` is never empty, but `fileType` and `mimeType` can be.
 */
export interface PickedFile {
  filePath: string
  fileName: string
  fileSize: number
  /** The extension, in lower case. */
  fileType: string
  mimeType: string
}

/**
 * `errCode` is set only when media is refused, so callers can tell that case without reading the
 * text.
 */
class PickError extends Error {
  constructor(
    readonly errMsg: string,
    readonly errCode?: 'MEDIA_NOT_ALLOWED',
  ) {
    super(errMsg)
  }
}

/**
 * Handed to the chooser only when media is excluded; otherwise it gets an empty list.
 */
const DOCUMENT_TYPES = [
  ...['pdf', 'txt', 'csv'].map(contentTypeOf),
  ...['text/xml', 'application/json', 'application/xml', 'application/rtf'],
  ...['doc', 'xls', 'ppt', 'docx', 'xlsx', 'pptx'].map(contentTypeOf),
  ...['application/vnd.rar', 'application/x-rar-compressed', 'application/zip'],
  ...['application/x-zip-compressed', 'application/x-7z-compressed', BINARY_TYPE],
]

/** One document from the system's chooser. Rejects with an `errMsg`, also when the user backs out. @public */
export async function pickFile({ excludeMedia = false } = {}): Promise<PickedFile> {
  const file = await chooseDocument(excludeMedia ? DOCUMENT_TYPES : []).catch((error: unknown) => {
    throw new PickError(`pickFile:fail ${errorText(error, 'choose error')}`)
  })
  // Nothing chosen and a choice without a path are told apart, as only the first is the user's
  // doing.
  if (!file) throw new PickError('pickFile:fail cancel')
  if (!file.path) throw new PickError('pickFile:fail unable to resolve file')

  const fileName = file.name || `file_${Date.now()}`
  const mimeType = file.type || ''
  // A chooser's filter is only a hint.
  if (excludeMedia && isPhotoOrVideo(fileName, mimeType)) {
    releaseTempFile(file.path)
    throw new PickError('pickFile:fail media not allowed', 'MEDIA_NOT_ALLOWED')
  }
  const fileType = extensionOf(fileName)
  return { filePath: file.path, fileName, fileSize: toNumber(file.size), fileType, mimeType }
}

/**
 * Extensions need their dot and lower case: ".pdf" lets "a.PDF" through, "pdf" or ".PDF" would
 * not. An empty list accepts everything, and so does a file without an extension.
 */
export async function chooseFile(extensions: string[]) {
  const { filePath: path, fileName: name, fileSize: size, fileType } = await pickFile()
  if (extensions.length > 0 && fileType && !extensions.includes(`.${fileType}`)) {
    releaseTempFile(path)
    throw new PickError('chooseFile:fail unsupported file type')
  }
  return { tempFiles: [{ name, path, tempFilePath: path, size }], tempFilePaths: [path] }
}
