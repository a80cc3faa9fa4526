import { isNative } from '@/platform/runtime'
import { beep, speakChinese } from '@/platform/sound'

const MOBILE_AGENT = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i
const DESKTOP_WIDTH = 960
const QUIET_MS = 8000

let lastNoticeAt = -Infinity

// A large iPad calls itself a Mac, also inside the app.
const isDesktopBrowser = () =>
  !isNative && !MOBILE_AGENT.test(navigator.userAgent) && window.innerWidth >= DESKTOP_WIDTH

/** Tells whoever sits at a desk that customers are waiting. True when something was to be heard. */
export function notifySupportQueue(count: number): boolean {
  if (!isDesktopBrowser() || Date.now() - lastNoticeAt < QUIET_MS) return false
  lastNoticeAt = Date.now()
  return speakChinese(count > 1 ? `您有${count}个待接入客户` : '您有新的待接入客户') || beep()
}
