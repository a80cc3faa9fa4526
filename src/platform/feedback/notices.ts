import { shallowRef } from 'vue'
import { platformText } from '../texts'

export interface ToastOptions {
  duration?: number
  /** Blocks touches while the toast shows. */
  mask?: boolean
  icon?: 'success' | 'error'
}

export const currentToast = shallowRef<ToastOptions & { text: string }>()
export const loadingText = shallowRef<string>()

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Replaces the loading mask and any earlier toast, and outlives a navigation. */
export function showToast(text: string, { duration = 1500, ...options }: ToastOptions = {}) {
  hideLoading()
  clearTimeout(toastTimer)
  currentToast.value = { text, ...options }
  toastTimer = setTimeout(() => (currentToast.value = undefined), duration)
}

export function showLoading(text = platformText('loading')) {
  loadingText.value = text
}

/** Leaves a toast that has replaced the mask. */
export function hideLoading() {
  loadingText.value = undefined
}

let worksUnderMask = 0

/** Keeps the mask up while `work` runs, however it ends; of several at once, the last to end takes it down. */
export async function withLoading<Result>(
  text: string | undefined,
  work: () => Promise<Result>,
): Promise<Result> {
  showLoading(text)
  worksUnderMask++
  try {
    return await work()
  } finally {
    if (--worksUnderMask === 0) hideLoading()
  }
}
