/** The lower-cased text after the last "."; empty when there is none. */
export const extensionOf = (name: string) => /\.([^.]*)$/.exec(name)?.[1]?.toLowerCase() ?? ''

/**
 * Pictures fall under 'file' here, as only videos are told apart.
 */
export type FileCategory = 'video' | 'file'

const VIDEO_EXTENSIONS = ['mp4', 'mov', 'm4v', '3gp', 'avi', 'mkv', 'webm']
export const PICTURE_EXTENSIONS = [
  ...['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'svg', 'heic', 'heif', 'avif'],
]
const MEDIA_EXTENSIONS = [...PICTURE_EXTENSIONS, ...VIDEO_EXTENSIONS, 'wmv', 'flv', 'mpeg', 'mpg']

export const categoryOf = (name: string): FileCategory =>
  VIDEO_EXTENSIONS.includes(extensionOf(name)) ? 'video' : 'file'

/**
 * Either sign is enough: a file without a MIME type is recognised by its name, and one without an
 * extension by its type.
 */
export const isPhotoOrVideo = (name: string, mimeType: string) =>
  /^(image|video)\//.test(mimeType) || MEDIA_EXTENSIONS.includes(extensionOf(name))

const BADGES = [
  { extensions: ['pdf'], text: 'PDF', color: '#E53935' },
  { extensions: ['doc', 'docx'], text: 'DOC', color: '#1E88E5' },
  { extensions: ['xls', 'xlsx'], text: 'XLS', color: '#43A047' },
  { extensions: ['ppt', 'pptx'], text: 'PPT', color: '#FB8C00' },
]

/**
 * Expects the extension without its dot, in any case. Undefined means no badge, and each caller
 * has its own fallback for that.
 */
const badgeOf = (extension: string) =>
  BADGES.find(({ extensions }) => extensions.includes(extension.toLowerCase()))

/**
 * The inner fallback needs `||`, because an empty extension gives an empty text and not undefined:
 * "heic" gives "HEIC", "" gives "FILE".
 */
export const getFileExt = (extension = '') => badgeOf(extension)?.text ?? (extension.toUpperCase() || 'FILE')

export const getFileColor = (extension = '') => badgeOf(extension)?.color ?? '#9E9E9E'
