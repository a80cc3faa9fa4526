import { shallowReactive, watch, type Component } from 'vue'
import { getTopPage } from '../pages/stack'
import { getEntryRoute } from '../pages/table'

export interface ModalOptions {
  /** Over the title, to tell like questions apart at a glance. */
  icon?: Component
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
  confirmColor?: string
}

export interface Prompt<Options, Answer> {
  id: number
  options: Options
  answer: (answer: Answer) => void
}

let lastId = 0

/** Prompts of one kind wait their turn: the first of `waiting` is on screen. Going back answers with `dismissal`. */
function createQueue<Options, Answer>(dismissal: Answer) {
  const waiting = shallowReactive<Prompt<Options, Answer>[]>([])
  const ask = (options: Options) =>
    new Promise<Answer>((resolve) => {
      const id = ++lastId
      const answer = (value: Answer) => {
        if (waiting[0]?.id === id) waiting.shift()
        resolve(value)
      }
      waiting.push({ id, options, answer })
    })
  const dismissAll = () => [...waiting].forEach(({ answer }) => answer(dismissal))
  return { waiting, ask, dismissAll }
}

export const modals = createQueue<ModalOptions, boolean>(false)
export const actionSheets = createQueue<readonly string[], number | null>(null)
export const previews = createQueue<{ urls: string[]; index: number }, undefined>(undefined)

// A photo or a menu belongs to the page that opened it. A question may wait, but not for whoever signs in next.
watch(getTopPage, (page) => {
  previews.dismissAll()
  actionSheets.dismissAll()
  if (page?.path === getEntryRoute()) modals.dismissAll()
})

/** True when confirmed; false when cancelled or dismissed by going back. */
export const showModal = modals.ask

/** The index of the chosen label; null when dismissed. */
export const showActionSheet = actionSheets.ask

/** Shows pictures full screen; resolves when the viewer has been closed. */
export async function previewImages(urls: string[], index = 0) {
  if (urls.length && !previews.waiting.length) await previews.ask({ urls, index })
}
