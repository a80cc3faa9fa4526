export { hideLoading, keepToastOff, showLoading, showToast, withLoading } from './notices'
export { previewImages, showActionSheet, showModal, type ModalOptions } from './prompts'
export { useDialogFocus } from './useDialogFocus'
