/*
 * Grants notifications and the badge without asking, and keeps the badge's number for the test to
 * read. The token reaches the app as an event after `register`, not as its result.
 */
import type { Bridge } from '../bridge.ts'

export function fakePush(bridge: Bridge) {
  const token = 'fcm-token-of-this-phone'
  const notify = (event: string, data: object) =>
    bridge.notify(`PushNotifications.${event}`, data, { isRetained: true })

  bridge.register('PushNotifications', {
    requestPermissions: () => ({ receive: 'granted' }),
    // `void` lets the call answer without waiting until the event has been delivered.
    register: () => void notify('registration', { value: token }),
  })

  return {
    token,
    /** Firebase's data holds texts only, and a tapped notification comes without its title. */
    tap: (data: Record<string, string>) =>
      notify('pushNotificationActionPerformed', { actionId: 'tap', notification: { id: '0:1', data } }),
  }
}

export function fakeBadge(bridge: Bridge) {
  // An object, so that the test sees later changes through it.
  const badge = { count: 0 }
  bridge.register('Badge', {
    checkPermissions: () => ({ display: 'granted' }),
    set: ({ count }: { count: number }) => void (badge.count = count),
  })
  return badge
}
