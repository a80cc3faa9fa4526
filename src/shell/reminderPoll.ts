/*
 * Fetches reminders every 15 seconds and shows a banner for new ones, except while the reminder
 * list is the top page. A start makes its first fetch before it sets the interval; a stop clears
 * the interval, hides the banner and voids a start that is still waiting.
 */
import { REMINDER_LIST_PAGE } from '@/domain/push/payload'
import { getTopPage } from '@/platform/pages'
import { isAppVisible } from '@/platform/system'
import { useRootGetters } from '@/store'
import { hasPermissionRule } from '@/utils/permission'
import { quietly } from '@/utils/request'
import type { ReminderFetchResult } from '@/store/modules/reminder'
import type { Messaging } from './messaging'

const PERIOD_MS = 15_000

export function createReminderPoll({ reminder, reminderGlobalBanner }: Messaging) {
  let timer: ReturnType<typeof setInterval> | undefined
  /** Raised by every stop, so that a start still waiting for its first fetch knows it is void. */
  let run = 0

  function handleReminderBanner(result: ReminderFetchResult) {
    if (!result.hasNewReminder || getTopPage()?.path === REMINDER_LIST_PAGE) return
    reminderGlobalBanner.show({
      urgentCount: result.newUrgentCount,
      relocationCount: result.newRelocationCount,
      timeChangeCount: result.newTimeChangeCount,
    })
  }

  async function fetchAndCheckReminders() {
    const result = await reminder.fetchReminders(quietly)
    handleReminderBanner(result)
    console.log('[App] unread reminders:', result.shouldPlaySound ? result.newOrderIds : 'none')
  }

  function stop() {
    run++
    clearInterval(timer)
    reminderGlobalBanner.hide()
  }

  async function start() {
    // Also raises `run`, so of two overlapping starts only the later one sets an interval.
    stop()
    if (!isAppVisible() || !useRootGetters().userId || !hasPermissionRule('message.urgent')) return
    const ownRun = run
    reminder.loadKnownOrderIds()
    await fetchAndCheckReminders()
    // If this start noted 1 and a stop has since made `run` 2, no interval is set.
    if (ownRun === run) timer = setInterval(fetchAndCheckReminders, PERIOD_MS)
  }

  return { start, stop }
}
