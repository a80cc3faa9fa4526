export const DEFAULT_DIR = 'images/order'
export const BINARY_TYPE = 'application/octet-stream'

const OFFICE = 'application/vnd.openxmlformats-officedocument'
const namedTypes = (family: string, extensions: string[]) =>
  Object.fromEntries(extensions.map((extension) => [extension, `${family}/${extension}`]))

const contentTypes = new Map(
  Object.entries({
    ...namedTypes('image', ['jpeg', 'png', 'gif', 'webp', 'bmp', 'heic', 'heif']),
    ...namedTypes('audio', ['wav', 'aac', 'amr', 'ogg', 'webm']),
    ...namedTypes('application', ['pdf', 'zip']),
    jpg: 'image/jpeg',
    mp3: 'audio/mpeg',
    m4a: 'audio/mp4',
    mp4: 'video/mp4',
    doc: 'application/msword',
    docx: `${OFFICE}.wordprocessingml.document`,
    xls: 'application/vnd.ms-excel',
    xlsx: `${OFFICE}.spreadsheetml.sheet`,
    ppt: 'application/vnd.ms-powerpoint',
    pptx: `${OFFICE}.presentationml.presentation`,
    txt: 'text/plain',
    csv: 'text/csv',
    rar: 'application/x-rar-compressed',
  }),
)

/** Takes a file's name or its bare extension. */
export const contentTypeOf = (fileName: string) =>
  contentTypes.get(fileName.toLowerCase().split('.').at(-1) ?? '') ?? BINARY_TYPE

/** Single forward slashes between the segments and none at either end. */
export const normalizeDir = (dir = '') => dir.trim().split(/[/\\]/).filter(Boolean).join('/') || DEFAULT_DIR

/** A file's name as it may stand in its address: some servers do not encode that, and records join addresses by commas. */
export const toAddressName = (fileName: string) => fileName.replace(/[,;?#%"\\\p{Cc}\p{Cs}]/gu, '_').trim()
