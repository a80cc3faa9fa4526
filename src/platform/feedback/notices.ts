import { computed, shallowReactive, shallowRef } from 'vue'
import { getTopPage, type PageInfo } from '../pages/stack'
import { platformText } from '../texts'

export interface ToastOptions {
  duration?: number
  /** Blocks touches while the toast shows. */
  mask?: boolean
  icon?: 'success' | 'error'
}

interface Toast extends ToastOptions {
  id: number
  text: string
  /** In place of the middle of the screen. */
  place?: 'high' | 'low'
}

export const currentToast = shallowRef<Toast>()

interface Mask {
  text: string
  page?: PageInfo
}

const masks = shallowReactive(new Set<Mask>())

/** A mask shows only over the page that was on top when it was raised. */
export const loadingText = computed(() => [...masks].findLast(({ page }) => page === getTopPage())?.text)

let lastToastId = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Replaces any earlier toast and outlives a navigation. Masks stay: they belong to the work below them. */
export function showToast(text: string, { duration = 1500, ...options }: ToastOptions = {}) {
  clearTimeout(toastTimer)
  currentToast.value = { id: ++lastToastId, text, ...options }
  toastTimer = setTimeout(() => (currentToast.value = undefined), duration)
}

/** Moves the toast off the field that it speaks of, where the page is too short to have scrolled that away. */
export function keepToastOff(field: Element) {
  const { top, bottom } = field.getBoundingClientRect()
  if (!currentToast.value || bottom < innerHeight * 0.4 || top > innerHeight * 0.6) return
  currentToast.value = { ...currentToast.value, place: top + bottom > innerHeight ? 'high' : 'low' }
}

function raiseMask(text = platformText('loading')) {
  const mask = { text, page: getTopPage() }
  masks.add(mask)
  return () => void masks.delete(mask)
}

let lowerShownMask: (() => void) | undefined

export function showLoading(text?: string) {
  hideLoading()
  lowerShownMask = raiseMask(text)
}

/** Takes down the mask of `showLoading`, and no other. */
export function hideLoading() {
  lowerShownMask?.()
}

/** Keeps a mask up while `work` runs, however it ends. */
export async function withLoading<Result>(
  text: string | undefined,
  work: () => Promise<Result>,
): Promise<Result> {
  const lower = raiseMask(text)
  try {
    return await work()
  } finally {
    lower()
  }
}
