export { uploadAppFile } from './appUpload'
export { deleteMultipleFile } from './deleteFiles'
export { multipartUpload } from './keyedUpload'
export { uploadSignImage } from './localUpload'
