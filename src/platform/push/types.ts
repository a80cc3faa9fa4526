export interface NotificationMessage {
  /** An object, or a text that holds one. */
  payload?: unknown
  title?: string
  content?: string
}

export interface PushListeners {
  onToken(token: string): void
  /** A notification came while the app was running. */
  onReceive(message: NotificationMessage): void
  onTap(message: NotificationMessage): void
}

export interface PushService {
  /** Rejects when the service cannot run. The tap that started the app is handed over too. */
  start(listeners: PushListeners): Promise<void>
  /** The answer comes through `onToken`. */
  requestToken(): Promise<void>
}

export interface PushSide {
  /** Firebase Cloud Messaging, where the app has it. */
  fcm?: PushService
  /** The operating system's own push service, where there is one. */
  system?: PushService
  requestNotificationPermission(): Promise<boolean>
  setBadge(count: number): Promise<void>
}
