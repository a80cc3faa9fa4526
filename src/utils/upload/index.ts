export { deleteMultipleFile } from './deleteFiles'
export { multipartUpload } from './keyedUpload'
export { uploadLocalFile, uploadSignImage } from './localUpload'
