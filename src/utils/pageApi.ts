import { showModal, showToast, type ModalOptions } from '@/platform/feedback'
import type { MediaSource } from '@/platform/media'
import {
  navigateTo as openPage,
  redirectTo,
  reLaunch,
  switchTab,
  type NavigationKind,
} from '@/platform/pages'

/** A short message that blocks touches while it shows. @public */
export function Toast(title: string, duration = 1500, mask = true) {
  showToast(title, { duration, mask })
}

/** Fulfils with true on confirm and rejects with false on cancel. @public */
export async function Modal(
  content: string,
  title = '',
  options: ModalOptions = { showCancel: true, cancelText: '取消', confirmText: '确定' },
): Promise<true> {
  return (await showModal({ title, content, ...options })) || Promise.reject(false)
}

/** Runs one of the page runtime's navigations by its name. @public */
export function navigateTo(url: string, kind: NavigationKind = 'navigateTo') {
  void { navigateTo: openPage, redirectTo, reLaunch, switchTab }[kind](url)
}

// Every page needs `Toast` at start-up; the photo code is loaded by the first that wants it.
const photos = () => import('./upload/pagePhotos')

/** @public */
export const chooseImage = async (count: number, sources: MediaSource[] = ['album', 'camera']) =>
  (await photos()).chooseImage(count, sources)

/** Resolves the stored file's address; rejects with a text to show. @public */
export const uploadImage = async (filePath: string) => (await photos()).uploadImage(filePath)

/** @public */
export const uploadImagesWithPromiseAll = async (filePaths: string[]) =>
  (await photos()).uploadImages(filePaths)

export const previewImage = async (urls: unknown, current: number | string = 0) =>
  (await import('./imageCache')).previewCachedImages(urls, current)

/** One document with one of `extensions` (in lower case, with their dot); none allows any. @public */
export const chooseFile = async (extensions = ['.pdf']) =>
  (await import('./filePicker')).chooseFile(extensions)
