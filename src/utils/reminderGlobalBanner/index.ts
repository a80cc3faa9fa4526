/*
 * Shows a reminder banner above the open page and hides it after five seconds. The first draw
 * creates a host element, which is kept; later draws render into it again, and hiding is a draw
 * with an empty message.
 */
import { h, render } from 'vue'
import { REMINDER_LIST_PAGE } from '@/domain/push/payload'
import { bannerMessage, type BannerCounts } from '@/domain/reminder/banner'
import { getTopPage, navigateTo, redirectTo } from '@/platform/pages'
import { guard } from '../permission'
import ReminderBanner from './ReminderBanner.vue'

const SHOWN_MS = 5000

let host: HTMLElement | undefined
let hideTimer: ReturnType<typeof setTimeout> | undefined

/** An empty message slides the banner out. */
function draw(message: string) {
  host ??= (document.getElementById('app') ?? document.body).appendChild(document.createElement('div'))
  render(h(ReminderBanner, { message, onOpen: () => void openList() }), host)
}

async function openList() {
  hide()
  if (!guard('message.urgent') || getTopPage()?.path === REMINDER_LIST_PAGE) return
  if ((await navigateTo(REMINDER_LIST_PAGE)) === 'failed') await redirectTo(REMINDER_LIST_PAGE)
}

/** With nothing to tell, a banner on screen stays as it is. */
export function show(counts: BannerCounts) {
  const message = bannerMessage(counts)
  if (!message) return
  draw(message)
  // A new banner gets its full five seconds; the older timer would cut it short.
  clearTimeout(hideTimer)
  hideTimer = setTimeout(hide, SHOWN_MS)
}

export function hide() {
  clearTimeout(hideTimer)
  // Before the first banner there is no host, and hiding must not create one.
  if (host) draw('')
}

/** @public */
export default { show, hide }
